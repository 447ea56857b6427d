import { ArrowUp, Square } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import type { MessageMention } from '../chat-message'
import type { PendingAttachment } from './pending-attachment'

export interface ComposerProps {
  onSend: (text: string, attachments?: PendingAttachment[], mentions?: MessageMention[]) => void
  onAbort: () => void
  isBusy: boolean
  canAbort?: boolean
  disabled: boolean
  files: PendingAttachment[]
  onFilesChange: (files: PendingAttachment[]) => void
  agentId?: string
  sessionKey?: string
}

export function Composer({ onSend, onAbort, isBusy, canAbort, disabled, files, onFilesChange }: ComposerProps) {
  const { t } = useTexts('chat')
  const [text, setText] = useState('')
  const canSend = !disabled && (text.trim() !== '' || files.length > 0)

  function send() {
    if (!canSend) return
    onSend(text, files.length > 0 ? files : undefined)
    setText('')
    onFilesChange([])
  }

  function press(event: KeyboardEvent) {
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    send()
  }

  return (
    <div className="mx-auto w-full max-w-3xl px-4 pb-[calc(1rem+var(--keyboard-height,0px))]">
      <div className="flex items-end gap-2 rounded-xl border border-input bg-surface p-2 shadow-sm focus-within:border-ring">
        <textarea
          aria-label={t('composer.placeholder')}
          placeholder={t('composer.placeholder')}
          rows={1}
          value={text}
          disabled={disabled}
          onChange={(event) => setText(event.target.value)}
          onKeyDown={press}
          className="field-sizing-content max-h-50 min-h-8 flex-1 resize-none bg-transparent px-2 py-1.5 text-base outline-none"
        />
        <Button
          type="button"
          size="icon"
          aria-label={t(isBusy ? 'composer.sendFollowUp' : 'composer.send')}
          disabled={!canSend}
          onClick={send}
        >
          <ArrowUp />
        </Button>
        {isBusy && (
          <Button
            type="button"
            size="icon"
            variant="secondary"
            aria-label={t('composer.stop')}
            disabled={!canAbort}
            onClick={onAbort}
          >
            <Square />
          </Button>
        )}
      </div>
    </div>
  )
}
