import { SendHorizontal } from 'lucide-react'
import type { ClipboardEvent, KeyboardEvent, RefObject } from 'react'
import { AttachmentPicker } from '@/chat/attachment-picker'
import { extractClipboardImages } from '@/chat/clipboard-images'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Textarea } from '@/foundation/ui/textarea'
import type { InboxConversation } from '../inbox-conversation'
import { attachToDraft, changeDraft, hasContent, useReplyDraft } from './reply-drafts'
import { useSendReply } from './use-send-reply'

interface ReplyComposerProps {
  conversation: InboxConversation
  /** Called after the reply was sent and the transcript shows it. */
  onSent: () => void
  field: RefObject<HTMLTextAreaElement | null>
}

/** The composer for replies to the customer. Render a new instance for each conversation. */
export function ReplyComposer({ conversation, onSent, field }: ReplyComposerProps) {
  const { t } = useTexts('customer-inbox')
  const { id, mode } = conversation
  const draft = useReplyDraft(id)
  const sendReply = useSendReply(conversation)
  const isSending = draft.state === 'sending'
  const isTakeover = mode === 'ai'

  async function send() {
    field.current?.focus({ preventScroll: true })
    if (await sendReply()) onSent()
  }

  function handleKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return
    event.preventDefault()
    void send()
  }

  function handlePaste(event: ClipboardEvent) {
    const images = extractClipboardImages(event.clipboardData)
    if (isSending || images.length > 0) event.preventDefault()
    if (isSending || images.length === 0) return
    attachToDraft(id, images)
    changeDraft(id, { text: draft.text + event.clipboardData.getData('text/plain') })
  }

  const attachmentProps = {
    disabled: isSending,
    attachLabel: t('composer.attach'),
    removeLabel: t('composer.removeFile'),
    accept: ACCEPTED_FILES,
  }
  const sendLabel = t(isTakeover ? 'composer.takeover' : 'composer.send')
  return (
    <div className="@container border-border border-t bg-surface px-3 py-1 tall:py-2.5">
      <div className="mx-auto flex max-w-3xl flex-col">
        <AttachmentPicker
          files={draft.files}
          onFilesChange={(files) => changeDraft(id, { files })}
          buttonClassName="hidden"
          previewClassName="pb-2"
          {...attachmentProps}
        />
        <div className="flex items-end gap-2">
          <AttachmentPicker
            files={[]}
            onFilesChange={(chosen) => changeDraft(id, { files: [...draft.files, ...chosen] })}
            {...attachmentProps}
          />
          <Textarea
            ref={field}
            data-part
            grows
            rows={1}
            value={draft.text}
            readOnly={isSending}
            aria-busy={isSending}
            aria-label={t('composer.label')}
            placeholder={t(isTakeover ? 'composer.takeoverPlaceholder' : 'composer.placeholder')}
            onChange={(event) => changeDraft(id, { text: event.target.value })}
            onKeyDown={handleKeyDown}
            onPaste={handlePaste}
            className="max-h-[min(7rem,28dvh)] min-h-control flex-1 placeholder:truncate placeholder:whitespace-nowrap"
          />
          <Button
            type="button"
            loading={isSending}
            disabled={!hasContent(draft)}
            aria-label={sendLabel}
            title={`${sendLabel} (${SEND_KEYS})`}
            onClick={send}
          >
            <SendHorizontal />
            <span className="@max-lg:hidden">{sendLabel}</span>
            {/* On phones the text field needs the space. */}
            <span className="@max-sm:hidden @lg:hidden">
              {t(isTakeover ? 'composer.takeoverShort' : 'composer.sendShort')}
            </span>
          </Button>
        </div>
      </div>
    </div>
  )
}

const SEND_KEYS = navigator.platform.startsWith('Mac') ? '⌘+Enter' : 'Ctrl+Enter'
const ACCEPTED_FILES = 'image/*,audio/*,video/*,.pdf,.doc,.docx,.xls,.xlsx,.txt,.csv,.zip'
