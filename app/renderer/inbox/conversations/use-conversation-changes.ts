import { useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { ApiError, ERROR_CODES } from '@/foundation/connection/api-error'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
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
  return useAppMutation({
    mutationKey: ['return-to-ai', conversationId],
    mutationFn: async (_, { http }) => {
      // Waits for a reply that is being sent. If it arrived later, it would hand the conversation back to the staff,
      // and nobody would answer the customer.
      if (!(await waitUntilSent(conversationId))) throw new Error(t('toast.returnWithoutReply'))
      await http.post(`${conversationPath(conversationId)}/return-to-ai`, {})
    },
    invalidates: INBOX,
    successToast: t('toast.returned'),
    errorToast: t('toast.returnFailed'),
  })
}

export function useMarkUnread(conversationId: string) {
  const { t } = useTexts('customer-inbox')
  return useAppMutation({
    mutationKey: ['mark-unread', conversationId],
    mutationFn: (_, { http }) => http.post(`${conversationPath(conversationId)}/unread`, {}),
    invalidates: INBOX,
    successToast: t('toast.markedUnread'),
    errorToast: t('toast.markUnreadFailed'),
  })
}

/** Without a user id, the assignment is removed. */
export function useAssignConversation(conversationId: string) {
  const { t } = useTexts('customer-inbox')
  return useAppMutation({
    mutationKey: ['assign-conversation', conversationId],
    mutationFn: (userId: string | undefined, { http }) =>
      http.post(`${conversationPath(conversationId)}/assign`, userId ? { user_id: userId } : { clear: true }),
    writes: ['conversation-assignee', conversationId],
    invalidates: INBOX,
    successToast: (_, userId) => t(userId ? 'toast.assigned' : 'toast.unassigned'),
    errorToast: t('toast.assignFailed'),
  })
}

/** An empty nickname removes the current one. */
export function useRenameConversation() {
  const { t } = useTexts('customer-inbox')
  return useAppMutation({
    mutationFn: ({ conversation: { id }, name }: { conversation: InboxConversation; name: string }, { http }) =>
      http.patch(`${conversationPath(id)}/custom-name`, { custom_name: name }),
    writes: ({ conversation: { id } }) => ['conversation-name', id],
    // Customer records contain the names of their conversations.
    invalidates: INBOX_AND_CUSTOMERS,
    successToast: (_, { name }) => t(name ? 'toast.nicknameSaved' : 'toast.nicknameCleared'),
    errorToast: t('toast.nicknameFailed'),
  })
}

const SUMMARIZE_TIMEOUT = 90_000

export function useSummarize(conversationId: string) {
  const cache = useQueryClient()
  const { t } = useTexts('customer-inbox')
  return useAppMutation({
    mutationKey: ['summarize', conversationId],
    mutationFn: async (_, { http }) => {
      const signal = AbortSignal.timeout(SUMMARIZE_TIMEOUT)
      const path = `${conversationPath(conversationId)}/summarize`
      const response = http.post<{ status?: string } | undefined>(path, {}, { signal })
      return response.catch((failure: unknown) => {
        // The server may have written the summary nevertheless.
        void cache.invalidateQueries({ queryKey: queryKeys.customerInbox.all })
        throw signal.aborted ? new ApiError(ERROR_CODES.AGENT_TIMEOUT, 'The summary timed out') : failure
      })
    },
    invalidates: INBOX,
    successToast: (response) => {
      const hasNothingNew = response?.status === 'noise_filtered' || response?.status === 'already_current'
      return t(hasNothingNew ? 'toast.nothingNew' : 'toast.summarized')
    },
    errorToast: t('toast.summarizeFailed'),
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
  return useAppMutation({
    creates: true,
    mutationFn: ({ conversationId, input }: { conversationId: string; input: InboxCustomerInput }, { http }) =>
      http.post('/v1/customers', { ...input, conversation_id: conversationId }),
    invalidates: INBOX_AND_CUSTOMERS,
    successToast: t('toast.customerCreated'),
    errorToast: t('toast.customerCreateFailed'),
  })
}

interface LinkedCustomerUpdate {
  customerId: string
  /** Builds the request body from the latest stored customer. */
  buildInput: (stored: Customer) => Partial<InboxCustomerInput>
}

export function useUpdateLinkedCustomer() {
  const { t } = useTexts('customer-inbox')
  return useAppMutation({
    async mutationFn({ customerId, buildInput }: LinkedCustomerUpdate, { http }) {
      const stored = await loadCustomer(http, customerId)
      if (!stored) throw new Error(t('common:errors.notFound'))
      return http.put(customerEndpoint(customerId), buildInput(stored))
    },
    writes: ({ customerId }) => ['customer', customerId],
    invalidates: INBOX_AND_CUSTOMERS,
    successToast: t('toast.customerUpdated'),
    errorToast: t('toast.customerUpdateFailed'),
  })
}

export function useLinkCustomer() {
  const { t } = useTexts('customer-inbox')
  return useAppMutation({
    mutationFn: ({ conversationId, customerId }: { conversationId: string; customerId: string }, { http }) =>
      http.post(`${conversationPath(conversationId)}/customer`, { customer_id: customerId }),
    writes: ({ conversationId }) => ['conversation-customer', conversationId],
    invalidates: INBOX_AND_CUSTOMERS,
    successToast: t('toast.customerLinked'),
    errorToast: t('toast.customerLinkFailed'),
  })
}
