import { useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { ApiError, ERROR_CODES } from '@/foundation/connection/api-error'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useChange } from '@/foundation/data/use-change'
import { useTexts } from '@/foundation/texts/use-texts'
import type { CustomerInput } from '@/inbox/customers/use-customer-changes'
import { type Customer, customerEndpoint, customerKeys, loadCustomer } from '@/inbox/customers/use-customers'
import { CONVERSATIONS_PATH } from './conversations-path'
import type { InboxConversation } from './inbox-conversation'
import { waitUntilSent } from './pane/reply-drafts'

const INBOX = [queryKeys.customerInbox.all]
const INBOX_AND_CUSTOMERS = [queryKeys.customerInbox.all, customerKeys.all]

export function conversationPath(conversationId: string): string {
  return `${CONVERSATIONS_PATH}/${pathSegment(conversationId)}`
}

export function useReturnToAi(conversationId: string) {
  const { t } = useTexts('customer-inbox')
  return useChange({
    key: ['return-to-ai', conversationId],
    send: async (_, { http }) => {
      // Waits for a reply that is being sent. If it arrived later, it would hand the conversation back to the staff,
      // and nobody would answer the customer.
      if (!(await waitUntilSent(conversationId))) throw new Error(t('toast.returnWithoutReply'))
      await http.post(`${conversationPath(conversationId)}/return-to-ai`, {})
    },
    stale: INBOX,
    done: t('toast.returned'),
    failed: t('toast.returnFailed'),
  })
}

export function useMarkUnread(conversationId: string) {
  const { t } = useTexts('customer-inbox')
  return useChange({
    key: ['mark-unread', conversationId],
    send: (_, { http }) => http.post(`${conversationPath(conversationId)}/unread`, {}),
    stale: INBOX,
    done: t('toast.markedUnread'),
    failed: t('toast.markUnreadFailed'),
  })
}

/** Without a user id, the assignment is removed. */
export function useAssignConversation(conversationId: string) {
  const { t } = useTexts('customer-inbox')
  return useChange({
    key: ['assign-conversation', conversationId],
    send: (userId: string | undefined, { http }) =>
      http.post(`${conversationPath(conversationId)}/assign`, userId ? { user_id: userId } : { clear: true }),
    writes: ['conversation-assignee', conversationId],
    stale: INBOX,
    done: (_, userId) => t(userId ? 'toast.assigned' : 'toast.unassigned'),
    failed: t('toast.assignFailed'),
  })
}

/** An empty nickname removes the current one. */
export function useRenameConversation() {
  const { t } = useTexts('customer-inbox')
  return useChange({
    send: ({ conversation: { id }, name }: { conversation: InboxConversation; name: string }, { http }) =>
      http.patch(`${conversationPath(id)}/custom-name`, { custom_name: name }),
    writes: ({ conversation: { id } }) => ['conversation-name', id],
    // Customer records contain the names of their conversations.
    stale: INBOX_AND_CUSTOMERS,
    done: (_, { name }) => t(name ? 'toast.nicknameSaved' : 'toast.nicknameCleared'),
    failed: t('toast.nicknameFailed'),
  })
}

const SUMMARIZE_TIMEOUT = 90_000

export function useSummarize(conversationId: string) {
  const cache = useQueryClient()
  const { t } = useTexts('customer-inbox')
  return useChange({
    key: ['summarize', conversationId],
    send: async (_, { http }) => {
      const signal = AbortSignal.timeout(SUMMARIZE_TIMEOUT)
      const path = `${conversationPath(conversationId)}/summarize`
      const answer = http.post<{ status?: string } | undefined>(path, {}, { signal })
      return answer.catch((failure: unknown) => {
        // The server may have written the summary nevertheless.
        void cache.invalidateQueries({ queryKey: queryKeys.customerInbox.all })
        throw signal.aborted ? new ApiError(ERROR_CODES.AGENT_TIMEOUT, 'The summary timed out') : failure
      })
    },
    stale: INBOX,
    done: (answer) => {
      const hasNothingNew = answer?.status === 'noise_filtered' || answer?.status === 'already_current'
      return t(hasNothingNew ? 'toast.nothingNew' : 'toast.summarized')
    },
    failed: t('toast.summarizeFailed'),
  })
}

export interface InboxCustomerInput extends Pick<CustomerInput, 'phones' | 'emails'> {
  display_name: string
  email: string
  phone: string
  /** An empty string removes the stored gender. */
  gender?: string
}

/** Creates a customer and links the conversation to it. */
export function useCreateLinkedCustomer() {
  const { t } = useTexts('customer-inbox')
  return useChange({
    creates: true,
    send: ({ conversationId, input }: { conversationId: string; input: InboxCustomerInput }, { http }) =>
      http.post('/v1/customers', { ...input, conversation_id: conversationId }),
    stale: INBOX_AND_CUSTOMERS,
    done: t('toast.customerCreated'),
    failed: t('toast.customerCreateFailed'),
  })
}

interface LinkedCustomerUpdate {
  customerId: string
  /** Builds the request body from the latest stored customer. */
  inputOver: (stored: Customer) => Partial<InboxCustomerInput>
}

export function useUpdateLinkedCustomer() {
  const { t } = useTexts('customer-inbox')
  return useChange({
    async send({ customerId, inputOver }: LinkedCustomerUpdate, { http }) {
      const stored = await loadCustomer(http, customerId)
      if (!stored) throw new Error(t('common:errors.notFound'))
      return http.put(customerEndpoint(customerId), inputOver(stored))
    },
    writes: ({ customerId }) => ['customer', customerId],
    stale: INBOX_AND_CUSTOMERS,
    done: t('toast.customerUpdated'),
    failed: t('toast.customerUpdateFailed'),
  })
}

export function useLinkCustomer() {
  const { t } = useTexts('customer-inbox')
  return useChange({
    send: ({ conversationId, customerId }: { conversationId: string; customerId: string }, { http }) =>
      http.post(`${conversationPath(conversationId)}/customer`, { customer_id: customerId }),
    writes: ({ conversationId }) => ['conversation-customer', conversationId],
    stale: INBOX_AND_CUSTOMERS,
    done: t('toast.customerLinked'),
    failed: t('toast.customerLinkFailed'),
  })
}
