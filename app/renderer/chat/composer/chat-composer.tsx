import { ArrowUp, Mic, Square, X } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { serverTime } from '@/foundation/connection/server-clock'
import { formatClock } from '@/foundation/format/durations'
import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { AttachmentPicker, type PendingAttachment } from '../attachment-picker'
import type { MessageMention } from '../chat-message'
import { extractClipboardImages } from '../clipboard-images'
import { addDraftFiles, keepUnsent, setDraftFiles, useDraft } from './draft'
import { MentionList } from './mention-list'
import { useComposerEditor } from './use-composer-editor'
import { useMentionSuggestions } from './use-mention-suggestions'
import { useRestoreUnsent } from './use-restore-unsent'
import { useVoiceRecorder } from './use-voice-recorder'
import './composer.css'

interface ChatComposerProps {
  /**
   * Resolves with null once the message was delivered. Otherwise resolves with the keys of the conversations whose
   * composer gets the message back.
   */
  onSend: (text: string, attachments?: PendingAttachment[], mentions?: MessageMention[]) => Promise<string[] | null>
  onAbort: () => void
  /** The agent is working. Messages sent now are follow-ups, which it answers afterwards. */
  isBusy: boolean
  canAbort?: boolean
  /** There is no connection. */
  disabled: boolean
  agentId?: string
  sessionKey?: string
}

/** The message input, with attachments, mentions and voice recording. */
export function ChatComposer({ onSend, onAbort, isBusy, canAbort, disabled, agentId, sessionKey }: ChatComposerProps) {
  const { t } = useTexts('chat')
  const isNarrow = useIsNarrowScreen()
  const text = useRef<HTMLDivElement>(null)
  const files = useDraft((draft) => draft.files)
  const { isRecording, duration, startRecording, stopRecording, cancelRecording } = useVoiceRecorder(addVoice)
  const isLocked = disabled || isBusy || isRecording
  const { editor, menu, hasContent, takeSnapshot, focusToWrite } = useComposerEditor(text, {
    disabled,
    fileCount: files.length,
    placeholder: t(isNarrow ? 'composer.shortPlaceholder' : 'composer.placeholder'),
    send,
    attachImages,
    loadMentions: useMentionSuggestions(agentId, sessionKey),
  })
  useRestoreUnsent(editor, sessionKey)

  // Focus the editor after a recording, so that Enter sends it instead of clicking the microphone button again.
  const wasRecording = useRef(false)
  useEffect(() => {
    if (wasRecording.current && !isRecording) focusToWrite()
    wasRecording.current = isRecording
  }, [isRecording, focusToWrite])

  function send() {
    const { hasContent, plainText, mentions } = takeSnapshot()
    if (!hasContent) return
    const message = { text: editor.getJSON(), files, time: performance.now() }
    editor.chain().clearContent(true).focus().run()
    setDraftFiles([])
    void onSend(plainText, files.length > 0 ? files : undefined, mentions.length > 0 ? mentions : undefined).then(
      (sessionKeys) => sessionKeys && keepUnsent({ ...message, sessionKeys }),
    )
  }

  function attachImages(clipboard: DataTransfer): boolean {
    const images = isLocked ? [] : extractClipboardImages(clipboard)
    addDraftFiles(images)
    return images.length > 0
  }

  async function finishRecording() {
    const audio = await stopRecording()
    if (audio) addVoice(audio)
  }

  const attachmentProps = {
    disabled: isLocked,
    attachLabel: t('composer.attachFile'),
    removeLabel: t('composer.removeFile'),
  }
  return (
    <div className="composer @container mx-auto w-full max-w-3xl px-3 md:px-4">
      <AttachmentPicker
        files={files}
        onFilesChange={setDraftFiles}
        buttonClassName="hidden"
        previewClassName="pb-2"
        {...attachmentProps}
      />
      {/* biome-ignore lint/a11y/noStaticElementInteractions: only makes the field's edge part of the field */}
      <div
        className={cn(
          'flex flex-wrap items-end gap-1 rounded-xl border border-input bg-surface p-1.5 shadow-sm transition-colors',
          'focus-within:border-ring hover:not-focus-within:border-muted-foreground/60',
          disabled && 'opacity-60',
        )}
        onMouseDown={(event) => {
          if (event.target !== event.currentTarget) return
          event.preventDefault()
          editor.commands.focus()
        }}
      >
        <AttachmentPicker
          files={[]}
          onFilesChange={(chosen) => {
            setDraftFiles([...files, ...chosen])
            focusToWrite()
          }}
          buttonClassName={isRecording ? undefined : '@max-lg:tall:mr-auto'}
          {...attachmentProps}
        />
        <div
          ref={text}
          className={cn(
            'composer-text min-w-0 flex-1 @max-lg:tall:order-first @max-lg:tall:basis-full',
            isRecording && 'hidden',
          )}
        />
        {isRecording && <RecordingIndicator seconds={duration} />}
        {isRecording && (
          <IconButton label={t('composer.cancelRecording')} onClick={cancelRecording}>
            <X />
          </IconButton>
        )}
        <IconButton
          variant={isRecording ? 'default' : 'ghost'}
          className={isRecording ? undefined : cn('text-muted-foreground', isBusy && '@max-lg:not-tall:hidden')}
          label={t(isRecording ? 'composer.stopRecording' : 'composer.recordVoice')}
          disabled={!isRecording && isLocked}
          onClick={isRecording ? finishRecording : startRecording}
        >
          {isRecording ? <Square className="fill-current" /> : <Mic />}
        </IconButton>
        {!isRecording && (
          <IconButton
            variant="default"
            label={t(isBusy ? 'composer.sendFollowUp' : 'composer.send')}
            keys="Enter"
            disabled={!hasContent}
            onClick={send}
          >
            <ArrowUp />
          </IconButton>
        )}
        {!isRecording && isBusy && (
          <IconButton
            variant="secondary"
            label={t('composer.stop')}
            disabled={!canAbort}
            onClick={() => {
              onAbort()
              // The stop button disappears when the run ends, and would take the focus with it.
              focusToWrite()
            }}
          >
            <Square className="fill-current" />
          </IconButton>
        )}
      </div>
      <MentionList menu={menu} />
    </div>
  )
}

function addVoice(audio: Blob) {
  const extension = audio.type.startsWith('audio/mp4') ? 'm4a' : 'webm'
  addDraftFiles([new File([audio], `voice-${serverTime()}.${extension}`, { type: audio.type })])
}

function RecordingIndicator({ seconds }: { seconds: number }) {
  return (
    <div className="flex h-control flex-1 items-center gap-3 px-2">
      <span aria-hidden className="flex h-5 items-center gap-0.75">
        {BARS.map((delay) => (
          <span
            key={delay}
            className="recording-bar h-full w-0.75 rounded-full bg-danger"
            style={{ animationDelay: delay }}
          />
        ))}
      </span>
      <span role="timer" className="text-base tabular-nums">
        {formatClock(seconds)}
      </span>
    </div>
  )
}

const BARS = ['-0.9s', '-0.3s', '-0.6s', '0s', '-0.45s']
