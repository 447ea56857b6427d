import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import type { PendingAttachment } from '@/chat/attachment-picker'
import type { ChatHistoryMessage } from '@/chat/chat-message'
import { queryKeys } from '@/foundation/cache/query-keys'
import { LostAnswer, nothingChanged } from '@/foundation/connection/api-error'
import type { HttpClient } from '@/foundation/connection/http-client'
import { serverTime } from '@/foundation/connection/server-clock'
import { useHttp } from '@/foundation/connection/use-http'
import { askToRepeat } from '@/foundation/data/repetition'
import { useChange } from '@/foundation/data/use-change'
import { describeError } from '@/foundation/errors/describe-error'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { uploadMedia } from '@/foundation/files/upload-media'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { getConversationDisplayName } from '../conversation-names'
import type { InboxConversation } from '../inbox-conversation'
import { messagesOf, type Transcript, transcriptMessageKey } from '../transcript'
import { conversationPath } from '../use-conversation-changes'
import { readTranscriptAgain, useTranscript } from '../use-transcript'
import { changeDraft, draftFor, hasContent, type ReplyDraft } from './reply-drafts'

const LISTS = [queryKeys.customerInbox.conversationLists, queryKeys.customerInbox.unreadTotal]

/**
 * Sends the conversation's draft to the customer, once. Whatever happens meanwhile, also when another conversation is
 * open by then, it is this conversation's draft that goes or comes back. Resolves with whether it went out.
 */
export function useSendReply(conversation: InboxConversation) {
  const { id } = conversation
  const http = useHttp()
  const cache = useQueryClient()
  const { t } = useTexts('customer-inbox')
  const isOpen = useIsOpen()
  const reply = useChange({
    send: async (draft: ReplyDraft) => {
      const media_ids = await Promise.all(draft.files.map((one) => upload(http, one)))
      const wasThere = memoryOf(shownMessages())
      try {
        await http.post(`${conversationPath(id)}/reply`, { content: draft.text.trim(), media_ids })
      } catch (failure) {
        // Mostly only a proxy has given up, and the messages show the reply.
        const now = failure instanceof LostAnswer && (await readTranscriptAgain(cache, http, id))
        if (!now || !isNewIn(now, wasThere, draft)) throw failure
      }
      // Nobody waits for them: one can write on once the messages show the reply.
      for (const queryKey of LISTS) void cache.invalidateQueries({ queryKey })
    },
    stale: [queryKeys.customerInbox.messages(id)],
    done: t('toast.replyDelivered'),
    failed: (failure) => {
      const reason = getErrorMessage(failure)
      // Whose message it was can't be seen any more.
      const about = isOpen() ? reason : `${getConversationDisplayName(conversation)}: ${describeError(reason)}`
      return [t('toast.replyFailed'), about]
    },
  })

  const shownMessages = () => cache.getQueryData<Transcript>(queryKeys.customerInbox.messages(id))
  const { data: transcript } = useTranscript(id)
  // Any later reading may show that it went out after all.
  const followReading = useEffectEvent(() => forgetDelivered(transcript))
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each reading
  useEffect(() => followReading(), [transcript])

  function forgetDelivered(now: Transcript | undefined) {
    const draft = draftFor(id)
    if (!now || !draft.uncertain || !isNewIn(now, draft.uncertain.wasThere, draft)) return
    changeDraft(id, SENT)
    toast.success(t('toast.replyDelivered'))
  }

  return async () => {
    const draft = draftFor(id)
    if (draft.state === 'sending' || !hasContent(draft)) return false
    if (isRepeated(draft) && (await askToRepeat('change')) === 'no') return false
    const wasThere = memoryOf(shownMessages())
    changeDraft(id, { state: 'sending', uncertain: undefined })
    try {
      await reply.run(draft)
    } catch (failure) {
      if (failure instanceof LostAnswer) {
        // It counts as on its way until the messages were looked at.
        changeDraft(id, { uncertain: { ...draft, wasThere } })
        forgetDelivered(await readTranscriptAgain(cache, http, id))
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
    // However it ended, no customer has received anything yet.
    throw nothingChanged(failure)
  }
}

/** Tells of a message whether it was there before the reply. A quick hand answers before the messages are loaded. */
function memoryOf(shown: Transcript | undefined): (message: ChatHistoryMessage) => boolean {
  if (shown) {
    const known = new Set(messagesOf(shown).map(transcriptMessageKey))
    return (message) => known.has(transcriptMessageKey(message))
  }
  const start = serverTime() - CLOCK_TOLERANCE
  return ({ created_at = '' }) => !(Date.parse(created_at) > start)
}

/** Over a slow line the server's time is known to a few seconds. */
const CLOCK_TOLERANCE = 10_000

function isNewIn(now: Transcript, wasThere: ReturnType<typeof memoryOf>, { text, files }: ReplyDraft): boolean {
  return messagesOf(now).some(
    (message) =>
      !wasThere(message) &&
      message.visibility === 'human_operator' &&
      // Missing where only files were sent.
      (message.content ?? '').trim() === text.trim() &&
      (message.media_refs?.length ?? 0) === files.length,
  )
}

/** Tells whether the conversation is still on screen. */
function useIsOpen() {
  const isOpen = useRef(true)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])
  return () => isOpen.current
}
