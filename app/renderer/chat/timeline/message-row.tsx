import { Wrench } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { StatusBadge } from '@/foundation/ui/status-badge'
import type { ChatMessage } from '../chat-message'
import type { AddMediaToKnowledge } from '../message/add-to-knowledge-button'
import { MediaGallery } from '../message/media-gallery'
import { StepResponseCard } from '../message/step-response-card'
import { BlockReply, MessageBubble } from '../message-bubble'
import { ActivityCard } from './activity-card'
import { ActivityPill, Pill } from './activity-pill'
import { AssistantRow } from './assistant-row'
import './being-written.css'
import { hasContent, type LiveRun, useRunText } from './live-run'
import { ToolRows } from './tool-group-card'
import { TypingDots } from './typing-dots'

interface MessageRowProps {
  message?: ChatMessage
  /** In place of a message: the run that is writing one. */
  run?: LiveRun
  teamId: string
  onAddMediaToKnowledge: AddMediaToKnowledge
}

/**
 * A message, or a run with the answer it writes. When the run is over, its row becomes that of the message: what stands
 * there isn't drawn anew, however long it is, and what was selected or opened in it stays so.
 */
export function MessageRow({ message, run, ...knowledge }: MessageRowProps) {
  const written = useWrittenMessage(run)
  const shown = message ?? written
  return (
    <div className="flex flex-col gap-5">
      {run && <RunWork run={run} />}
      {shown && (
        <div className={run?.isRunning ? 'being-written' : undefined}>
          <MessageBubble message={shown} run={run} {...knowledge}>
            {written?.content === '' && !written.thinking && <TypingDots />}
            {run && <MediaGallery items={run.streamMedia} messageAnnotation={written?.content} {...knowledge} />}
          </MessageBubble>
        </div>
      )}
      {run && <RunStatus run={run} />}
    </div>
  )
}

/** The message as far as it is written. Nothing while the run hasn't begun one. */
function useWrittenMessage(run: LiveRun | undefined): ChatMessage | undefined {
  const streamText = useRunText(run, 'streamText')
  const thinkingText = useRunText(run, 'thinkingText')
  if (!run) return
  const isText = !isStepRun(run) && (streamText !== null || !!thinkingText)
  if (!isText && run.streamMedia.length === 0) return
  return {
    role: 'assistant',
    content: (isText && streamText) || '',
    thinking: (isText && thinkingText) || undefined,
    timestamp: Number.NaN,
  }
}

/** A step of an execution task is told by its own card. */
function isStepRun({ isRunning, activity }: LiveRun): boolean {
  return isRunning && !!activity?.executionStepKey
}

/** What the run has said and done on the way to its answer. */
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
  const thinkingText = useRunText(run, 'thinkingText')
  if (!thinkingText && toolStream.length === 0) return null
  return (
    <ActivityCard
      icon={Wrench}
      iconClassName="animate-pulse text-brand"
      title={activity?.executionStepTitle || t('activity.thinking')}
      badge={<StatusBadge status="info" label={t('common:running')} />}
    >
      <ToolRows tools={toolStream} />
      {thinkingText && (
        <StepResponseCard
          compact
          label={t('timeline.modelResponse')}
          summary={t('timeline.stepSummary')}
          content={thinkingText}
          status="running"
        />
      )}
    </ActivityCard>
  )
}

/** What the run is doing now, beside the agent's picture while there is nothing else of the run. */
function RunStatus({ run }: { run: LiveRun }) {
  const { t } = useTexts('chat')
  const { activity, isRunning, isToolStreaming } = run
  const pills = (
    <>
      <ActivityPill activity={activity} isRunning={isRunning} />
      {isToolStreaming && (
        <Pill className="text-info">
          <Wrench aria-hidden className="size-3.5 animate-wobble" />
          {t('activity.preparingTools')}
        </Pill>
      )}
    </>
  )
  if (hasContent({ ...run, isToolStreaming: false }))
    return <div className="flex flex-wrap gap-2 empty:hidden sm:pl-10">{pills}</div>
  return (
    <AssistantRow>
      <div className="flex flex-wrap gap-2">{pills}</div>
    </AssistantRow>
  )
}
