import { Bot, Clock, FileExclamationPoint, User } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import type { ChatMessage } from '@/chat/chat-message'
import { MessageTime } from '@/chat/message-time'
import { ThinkingBlock } from '@/chat/thinking-block'
import { ToolCallEntry } from '@/chat/tool-call-entry'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import {
  classifyMediaPlaceholder,
  formatMediaPlaceholder,
  type MediaPlaceholder,
  splitGroupContext,
} from '../message-texts'
import { InboxMediaGallery } from './inbox-media-gallery'
import { getMessageTone, type MessageTone } from './message-tone'

interface InboxMessageBubbleProps {
  message: ChatMessage
  /** Shown as the sender if the message doesn't name one. */
  customerName: string
}

/** One message: the customer's on the left, replies on the right, and the agent's internal activity in a card. */
export function InboxMessageBubble({ message, customerName }: InboxMessageBubbleProps) {
  const { t } = useTexts('customer-inbox')
  const { cleanContent, contextContent, senderPrefix } = splitGroupContext(message.content)
  const tone = getMessageTone(message)
  const body = <MessageBody message={message} text={cleanContent} />

  if (tone.tone === 'internal') {
    return (
      <Row tone={tone} icon={<Bot />}>
        <div className="flex w-full flex-col gap-2 rounded-lg border border-neutral-border border-dashed bg-muted/50 px-3 py-2">
          <p className="flex flex-wrap items-baseline justify-between gap-x-4">
            <span className="font-medium text-sm">{t('activity.title')}</span>
            <span className="text-muted-foreground text-xs">{t('activity.internal')}</span>
          </p>
          {message.thinking?.trim() && <ThinkingBlock text={message.thinking} />}
          {message.toolDetails && message.toolDetails.length > 0 && (
            <div className="divide-y divide-border overflow-hidden rounded-md border border-border bg-surface">
              {message.toolDetails.map((tool) => (
                <ToolCallEntry key={tool.toolCallId} entry={tool} compact />
              ))}
            </div>
          )}
          {body}
          <div className="self-end">
            <MessageTime message={message} />
          </div>
        </div>
      </Row>
    )
  }

  const isStaff = message.visibility === 'human_operator'
  const isCustomer = message.role === 'user'
  const sender = isCustomer
    ? senderPrefix || customerName || t('sender.customer')
    : t(isStaff ? 'sender.staff' : 'sender.ai')
  return (
    <Row tone={tone} icon={isCustomer || isStaff ? <User /> : <Bot />}>
      <div
        className={cn(
          'flex w-fit min-w-0 max-w-full flex-col gap-1 rounded-xl border px-3 py-2',
          isCustomer && 'rounded-tl-sm border-border bg-surface',
          !isCustomer && 'rounded-tr-sm',
          !isCustomer && (isStaff ? 'border-brand-border bg-brand-muted' : 'border-info-border bg-info-muted'),
        )}
      >
        <div className="flex items-baseline justify-between gap-4">
          <span className="wrap-anywhere font-medium text-sm">{sender}</span>
          <MessageTime message={message} />
        </div>
        {body}
        {contextContent && <GroupContext text={contextContent} />}
      </div>
    </Row>
  )
}

function Row({ tone: { side, tone }, icon, children }: { tone: MessageTone; icon: ReactNode; children: ReactNode }) {
  const tint = { inbound: 'bg-muted text-muted-foreground', internal: 'bg-muted text-muted-foreground' }
  return (
    <div
      data-message-side={side}
      data-message-tone={tone}
      className={cn('flex items-start gap-2.5', side === 'right' && 'flex-row-reverse')}
    >
      <span
        aria-hidden
        className={cn(
          'flex size-7 shrink-0 items-center justify-center rounded-full max-sm:hidden [&_svg]:size-4',
          tone === 'outbound' ? 'bg-brand-muted text-brand' : tint[tone],
        )}
      >
        {icon}
      </span>
      <div className={cn('flex min-w-0 max-w-[85%]', tone === 'internal' && 'flex-1')}>{children}</div>
    </div>
  )
}

function MessageBody({ message: { role, mediaItems = [] }, text }: { message: ChatMessage; text: string }) {
  // A customer message without text and files contained a file that the channel could not pass on.
  const isLost = role === 'user' && !text
  const placeholder =
    mediaItems.length === 0 && (isLost ? ({ kind: 'non_text' } as const) : classifyMediaPlaceholder(text))
  return (
    <>
      {placeholder ? (
        <MissingMedia placeholder={placeholder} />
      ) : (
        text && <p className="wrap-anywhere whitespace-pre-wrap">{text}</p>
      )}
      {mediaItems.length > 0 && <InboxMediaGallery items={mediaItems} />}
    </>
  )
}

function MissingMedia({ placeholder }: { placeholder: MediaPlaceholder }) {
  const { t } = useTexts('customer-inbox')
  return (
    <p className="flex items-center gap-2 rounded-md border border-neutral-border border-dashed px-2.5 py-2 text-muted-foreground text-sm">
      <FileExclamationPoint aria-hidden className="size-4 shrink-0" />
      {formatMediaPlaceholder(placeholder, t)}
    </p>
  )
}

/** The group's previous messages, collapsed at first. */
function GroupContext({ text }: { text: string }) {
  const { t } = useTexts('customer-inbox')
  const [isOpen, setOpen] = useState(false)
  const id = useId()
  return (
    <>
      <Button
        type="button"
        variant="ghost"
        size="xs"
        aria-expanded={isOpen}
        aria-controls={isOpen ? id : undefined}
        className="-ml-2 w-fit text-muted-foreground"
        onClick={() => setOpen(!isOpen)}
      >
        <Clock />
        {t(isOpen ? 'message.hideContext' : 'message.viewContext')}
      </Button>
      {isOpen && (
        <div id={id} className="rounded-md border border-border bg-muted/60 px-2.5 py-2 text-sm">
          <p className="mb-1 font-medium">{t('message.contextTitle')}</p>
          <p className="wrap-anywhere whitespace-pre-wrap font-mono text-xs">{text}</p>
        </div>
      )}
    </>
  )
}
