import { Bot, User } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { fileNameOf } from '@/markdown/file-links'
import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import type { ChatMessage } from './chat-message'
import type { AddMediaToKnowledge } from './message/add-to-knowledge-button'
import { AnswerCard } from './message/answer-card'
import { InboundContentView } from './message/inbound-content-view'
import { dropMediaLinkLines } from './message/link-lines'
import { MessageTime } from './message-time'
import { ThinkingBlock } from './thinking-block'
import { ToolCallEntry } from './tool-call-entry'
import { VisibleAgentError } from './visible-agent-error'

interface MessageBubbleProps {
  message: ChatMessage
  /** The workspace whose knowledge base receives added files. */
  teamId?: string
  onAddMediaToKnowledge?: AddMediaToKnowledge
  /** The run that is writing the message, or has just written it. Such a message is shown even while it is empty. */
  run?: { isRunning: boolean }
  /** Rendered below the text. */
  children?: ReactNode
}

/** One message as a row of the conversation. Renders nothing for messages that `isShown` excludes. */
export function MessageBubble(props: MessageBubbleProps) {
  const { message, run, children } = props
  if (!run && !isShown(message)) return null
  if (message.isBlockReply) return <BlockReply message={message} />

  const isAssistant = message.role === 'assistant'
  const hasContent = message.content.trim() !== ''
  const hasError = isAssistant && Boolean(message.errorDetails?.trim())
  const thinking = isAssistant ? message.thinking : undefined
  const tools = (isAssistant && message.toolDetails) || []
  const isResponse = hasResponse(message)

  const toolRows = tools.length > 0 && (
    <div className="divide-y divide-border overflow-hidden rounded-lg border border-border bg-surface">
      {tools.map((tool) => (
        <ToolCallEntry key={tool.toolCallId} entry={tool} compact />
      ))}
    </div>
  )
  if (isAssistant && !isResponse && !thinking && !run) return <Row role={message.role}>{toolRows}</Row>
  const Bubble = message.role === 'user' ? UserBubble : AnswerCard
  return (
    <Row role={message.role}>
      <Bubble>
        {thinking && <ThinkingBlock text={thinking} isStreaming={run?.isRunning && !hasContent} />}
        {toolRows}
        {hasError ? (
          <VisibleAgentError
            rawError={message.errorDetails}
            summary={message.content}
            className="rounded-md bg-warning-muted px-3 py-2"
            summaryClassName="text-warning"
          />
        ) : hasContent || message.mediaItems?.length ? (
          <MessageContent {...props} />
        ) : null}
        {children}
        {(!isAssistant || isResponse) && <MessageTime message={message} />}
      </Bubble>
    </Row>
  )
}

/** Whether a message is shown. Notices, tool results and empty turns aren't. */
export function isShown(message: ChatMessage): boolean {
  if (message.role === 'tool' || message.isNotification) return false
  if (message.isBlockReply || message.role !== 'assistant' || hasResponse(message)) return true
  return Boolean(message.toolDetails?.length || (message.tool_calls?.length && message.thinking))
}

/** An answer may consist of media only. */
function hasResponse({ content, errorDetails, mediaItems }: ChatMessage): boolean {
  return content.trim() !== '' || Boolean(errorDetails?.trim()) || Boolean(mediaItems?.length)
}

function UserBubble({ children }: { children: ReactNode }) {
  return (
    <div className="flex w-fit max-w-[85%] flex-col gap-1 rounded-xl rounded-tr-sm bg-brand-muted px-3.5 py-2.5">
      {children}
    </div>
  )
}

/** An intermediate reply of an agent that is still working. */
export function BlockReply({ message }: { message: Pick<ChatMessage, 'content'> }) {
  return (
    <div className="border-border border-l-2 pl-3.5 text-muted-foreground italic">
      <MarkdownRenderer content={message.content} />
    </div>
  )
}

function Row({ role, children }: { role: string; children: ReactNode }) {
  const { t } = useTexts('chat')
  const isUser = role === 'user'
  const Icon = isUser ? User : Bot
  return (
    <div className={cn('flex items-start gap-3', isUser && 'flex-row-reverse')}>
      <span
        className={cn(
          'flex size-7 shrink-0 items-center justify-center rounded-full max-sm:hidden',
          isUser ? 'bg-brand-muted text-brand' : 'bg-muted text-muted-foreground',
        )}
      >
        <Icon aria-hidden className="size-4" />
      </span>
      <span className="sr-only">{t(isUser ? 'message.fromUser' : 'message.fromAssistant')}</span>
      <div className={cn('min-w-0 flex-1', isUser && 'flex justify-end')}>{children}</div>
    </div>
  )
}

function MessageContent({ message, teamId, onAddMediaToKnowledge }: MessageBubbleProps) {
  const fileNames = (message.mediaItems ?? []).map(({ path }) => fileNameOf(path)).filter(Boolean)
  return (
    <InboundContentView
      text={fileNames.length > 0 ? dropMediaLinkLines(message.content, fileNames) : message.content}
      role={message.role}
      mediaItems={message.mediaItems}
      mentions={message.mentions}
      teamId={teamId}
      annotation={message.content}
      onAddMediaToKnowledge={onAddMediaToKnowledge}
    />
  )
}
