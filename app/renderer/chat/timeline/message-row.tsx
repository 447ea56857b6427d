import { Wrench } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { StatusBadge } from '@/foundation/ui/status-badge'
import type { ChatMessage } from '../chat-message'
import type { AddMediaToKnowledge } from '../message/add-to-knowledge-button'
import { MediaGallery } from '../message/media-gallery'
import { StepResponseCard } from '../message/step-response-card'
import { BlockReply, MessageBubble } from '../message-bubble'
import { ActivityCard } from './activity-card'
import { ActivityPill, BUSY, Pill } from './activity-pill'
import { AssistantRow } from './assistant-row'
import './being-written.css'
import { type LiveRun, useWrittenTexts } from './live-run'
import { ToolRows } from './tool-group-card'
import { TypingDots } from './typing-dots'

interface MessageRowProps {
  message?: ChatMessage
  /** The run in progress, instead of a message. */
  run?: LiveRun
  teamId: string
  onAddMediaToKnowledge: AddMediaToKnowledge
}

/**
 * A message, or a run with the answer that it is writing. When the run ends, React keeps the row for the stored
 * message: a long answer isn't rendered again, and selected text and expanded details stay as they are.
 */
export function MessageRow({ message, run, ...knowledge }: MessageRowProps) {
  const texts = useWrittenTexts(run)
  const written = run && writtenMessage(run, texts)
  const shown = message ?? written
  return (
    <div className="flex flex-col gap-5">
      {run && <RunWork run={run} />}
      {run && texts.previous && <MessageBubble message={{ ...WRITTEN, content: texts.previous }} />}
      {shown && (
        <div className={run?.isRunning ? 'being-written' : undefined}>
          <MessageBubble message={shown} run={run} {...knowledge}>
            {written?.content === '' && !written.thinking && <TypingDots />}
            {run && <MediaGallery items={run.streamMedia} messageAnnotation={written?.content} {...knowledge} />}
            {run && <RunStatus run={run} isInMessage />}
          </MessageBubble>
        </div>
      )}
      {run && !shown && <RunStatus run={run} />}
    </div>
  )
}

/** A message only gets a time when it is complete. */
const WRITTEN = { role: 'assistant', timestamp: Number.NaN }

/** The message as written so far; undefined if the run hasn't started one. */
function writtenMessage(
  run: LiveRun,
  { answer, thinking }: ReturnType<typeof useWrittenTexts>,
): ChatMessage | undefined {
  const isText = !isStepRun(run) && (answer !== undefined || !!thinking)
  if (!isText && run.streamMedia.length === 0) return
  return { ...WRITTEN, content: (isText && answer) || '', thinking: (isText && thinking) || undefined }
}

/** The steps of an execution task are shown in a card instead of a message. */
function isStepRun({ isRunning, activity }: LiveRun): boolean {
  return isRunning && !!activity?.executionStepKey
}

/** The intermediate replies and tool calls of a run. */
function RunWork({ run }: { run: LiveRun }) {
  const { t } = useTexts('chat')
  const { toolStream, blockReplies, isRunning } = run
  if (toolStream.length + blockReplies.length === 0 && !isStepRun(run)) return null
  return (
    <AssistantRow>
      {isStepRun(run) && <LiveExecutionStepGroup run={run} />}
      {blockReplies.map((reply) => (
        <BlockReply key={reply.clientMessageId ?? reply.timestamp} message={reply} />
      ))}
      {toolStream.length > 0 && !isStepRun(run) && (
        <ActivityCard
          icon={Wrench}
          iconClassName={isRunning ? 'animate-wobble text-brand' : undefined}
          title={t('timeline.assistantActions')}
          badge={isRunning && <StatusBadge status="info" label={t('common:running')} />}
        >
          <ToolRows tools={toolStream} />
        </ActivityCard>
      )}
    </AssistantRow>
  )
}

function LiveExecutionStepGroup({ run }: { run: LiveRun }) {
  const { t } = useTexts('chat')
  const { toolStream, activity } = run
  const { thinking } = useWrittenTexts(run)
  if (!thinking && toolStream.length === 0) return null
  return (
    <ActivityCard
      icon={Wrench}
      iconClassName="animate-pulse text-brand"
      title={activity?.executionStepTitle || t('activity.thinking')}
      badge={<StatusBadge status="info" label={t('common:running')} />}
    >
      <ToolRows tools={toolStream} />
      {thinking && (
        <StepResponseCard
          compact
          label={t('timeline.modelResponse')}
          summary={t('timeline.stepSummary')}
          content={thinking}
          status="running"
        />
      )}
    </ActivityCard>
  )
}

/** The current activity. Inside a message it takes the place of the time, so that nothing moves when the run ends. */
function RunStatus({ run, isInMessage = false }: { run: LiveRun; isInMessage?: boolean }) {
  const { t } = useTexts('chat')
  const { activity, isRunning, isToolStreaming, toolStream, blockReplies } = run
  const look = isInMessage ? 'h-4 border-0 px-0' : undefined
  const pills = (
    <>
      <ActivityPill activity={activity} isRunning={isRunning} className={look} />
      {isToolStreaming && (
        <Pill className={cn(BUSY, look)}>
          <Wrench aria-hidden className="size-3.5 animate-wobble" />
          {t('activity.preparingTools')}
        </Pill>
      )}
    </>
  )
  if (isInMessage) return <div className="flex flex-wrap gap-x-4 gap-y-1 empty:hidden">{pills}</div>
  if (toolStream.length + blockReplies.length > 0)
    return <div className="flex flex-wrap gap-2 empty:hidden sm:pl-10">{pills}</div>
  return (
    <AssistantRow>
      <div className="flex flex-wrap gap-2">{pills}</div>
    </AssistantRow>
  )
}
