import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import type { PendingAttachment } from '@/chat/attachment-picker'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import { queryKeys } from '@/foundation/cache/query-keys'
import { asReadError, LostResponseError } from '@/foundation/connection/api-error'
import type { HttpClient } from '@/foundation/connection/http-client'
import { serverTime } from '@/foundation/connection/server-clock'
import { useHttp } from '@/foundation/connection/use-http'
import { confirmRetry } from '@/foundation/data/confirm-retry'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { describeError } from '@/foundation/errors/describe-error'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { uploadMedia } from '@/foundation/files/upload-media'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { getConversationDisplayName } from '../conversation-names'
import type { InboxConversation } from '../inbox-conversation'
import { messagesOf, type Transcript, transcriptMessageKey } from '../transcript'
import { conversationPath } from '../use-conversation-changes'
import { refetchTranscript, useTranscript } from '../use-transcript'
import { changeDraft, draftFor, hasContent, type ReplyDraft } from './reply-drafts'

const LISTS = [queryKeys.customerInbox.conversationLists, queryKeys.customerInbox.unreadTotal]

/**
 * Sends the conversation's draft to the customer, only once. The draft is then cleared, or kept if sending failed, even
 * if another conversation is open by that time. Resolves with whether the reply was sent.
 */
export function useSendReply(conversation: InboxConversation) {
  const { id } = conversation
  const http = useHttp()
  const cache = useQueryClient()
  const { t } = useTexts('customer-inbox')
  const isMounted = useIsMounted()
  const reply = useAppMutation({
    mutationFn: async (draft: ReplyDraft) => {
      const media_ids = await Promise.all(draft.files.map((one) => upload(http, one)))
      const existedBefore = rememberMessages(shownMessages())
      try {
        await http.post(`${conversationPath(id)}/reply`, { content: draft.text.trim(), media_ids })
      } catch (failure) {
        // Usually only a proxy has timed out, and the transcript already contains the reply.
        const latest = failure instanceof LostResponseError && (await refetchTranscript(cache, http, id))
        if (!latest || !isNewIn(latest, existedBefore, draft)) throw failure
      }
      // Not awaited: the user can write on as soon as the transcript shows the reply.
      for (const queryKey of LISTS) void cache.invalidateQueries({ queryKey })
    },
    invalidates: [queryKeys.customerInbox.messages(id)],
    successToast: t('toast.replyDelivered'),
    errorToast: (failure) => {
      const reason = getErrorMessage(failure)
      // After the user has left the conversation, the toast has to name it.
      const about = isMounted() ? reason : `${getConversationDisplayName(conversation)}: ${describeError(reason)}`
      return [t('toast.replyFailed'), about]
    },
  })

  const shownMessages = () => cache.getQueryData<Transcript>(queryKeys.customerInbox.messages(id))
  const { data: transcript } = useTranscript(id)
  // Any later refetch may show that the reply was sent after all.
  const checkDelivery = useEffectEvent(() => clearIfDelivered(transcript))
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once for each refetch
  useEffect(() => checkDelivery(), [transcript])

  function clearIfDelivered(latest: Transcript | undefined) {
    const draft = draftFor(id)
    if (!latest || !draft.uncertain || !isNewIn(latest, draft.uncertain.existedBefore, draft)) return
    changeDraft(id, SENT)
    toast.success(t('toast.replyDelivered'))
  }

  return async () => {
    const draft = draftFor(id)
    if (draft.state === 'sending' || !hasContent(draft)) return false
    if (isRepeated(draft) && !(await confirmRetry('change'))) return false
    const existedBefore = rememberMessages(shownMessages())
    changeDraft(id, { state: 'sending', uncertain: undefined })
    try {
      await reply.mutateAsync(draft)
    } catch (failure) {
      if (failure instanceof LostResponseError) {
        // The draft stays in the state `sending` until the transcript has been checked.
        changeDraft(id, { uncertain: { ...draft, existedBefore } })
        clearIfDelivered(await refetchTranscript(cache, http, id))
      }
      const isGone = !hasContent(draftFor(id))
      if (!isGone) changeDraft(id, { state: 'unsent' })
      return isGone
    }
    changeDraft(id, SENT)
    return true
  }
}

const SENT = { text: '', files: [], state: undefined, uncertain: undefined }

function isRepeated({ text, files, uncertain }: ReplyDraft): boolean {
  return uncertain?.text === text && uncertain.files === files
}

async function upload(http: HttpClient, { file }: PendingAttachment): Promise<string> {
  try {
    return (await uploadMedia(http, file)).uuid
  } catch (failure) {
    // Even if the response was lost, the customer hasn't received anything yet.
    throw asReadError(failure)
  }
}

/** Returns a test for messages that existed before the reply. It compares times if the transcript isn't loaded yet. */
function rememberMessages(shown: Transcript | undefined): (message: ChatHistoryMessage) => boolean {
  if (shown) {
    const known = new Set(messagesOf(shown).map(transcriptMessageKey))
    return (message) => known.has(transcriptMessageKey(message))
  }
  const start = serverTime() - CLOCK_TOLERANCE
  return ({ created_at = '' }) => !(Date.parse(created_at) > start)
}

/** In milliseconds. On a slow connection the server's time is only known to a few seconds. */
const CLOCK_TOLERANCE = 10_000

function isNewIn(
  latest: Transcript,
  existedBefore: ReturnType<typeof rememberMessages>,
  { text, files }: ReplyDraft,
): boolean {
  return messagesOf(latest).some(
    (message) =>
      !existedBefore(message) &&
      message.visibility === 'human_operator' &&
      // Undefined if only files were sent.
      (message.content ?? '').trim() === text.trim() &&
      (message.media_refs?.length ?? 0) === files.length,
  )
}

/** Returns a function that tells whether the component is still mounted. */
function useIsMounted() {
  const isMounted = useRef(true)
  useEffect(() => {
    isMounted.current = true
    return () => {
      isMounted.current = false
    }
  }, [])
  return () => isMounted.current
}
