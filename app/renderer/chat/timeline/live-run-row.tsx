import { Wrench } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { StatusBadge } from '@/foundation/ui/status-badge'
import type { AddMediaToKnowledge } from '../message/add-to-knowledge-button'
import { AnswerCard } from '../message/answer-card'
import { MediaGallery } from '../message/media-gallery'
import { StepResponseCard } from '../message/step-response-card'
import { BlockReply } from '../message-bubble'
import { ThinkingBlock } from '../thinking-block'
import { ActivityCard } from './activity-card'
import { ActivityPill, Pill } from './activity-pill'
import { AssistantRow } from './assistant-row'
import { type LiveRun, useRunText } from './live-run'
import { StreamingText } from './streaming-text'
import { ToolRows } from './tool-group-card'

interface LiveRunRowProps {
  run: LiveRun
  teamId: string
  onAddMediaToKnowledge: AddMediaToKnowledge
}

/** Follows the messages while an agent works. */
export function LiveRunRow({ run, teamId, onAddMediaToKnowledge }: LiveRunRowProps) {
  const { t } = useTexts('chat')
  const { toolStream, streamMedia, blockReplies, activity, isRunning, isToolStreaming } = run
  const isStep = isStepRun(run)
  const tools = isStep ? [] : toolStream
  return (
    <AssistantRow>
      {isStep && <LiveExecutionStepGroup run={run} />}
      {blockReplies.map((reply) => (
        <BlockReply key={reply.clientMessageId ?? reply.timestamp} message={reply} />
      ))}
      {tools.length > 0 && (
        <ActivityCard
          icon={Wrench}
          iconClassName={isRunning ? 'animate-wobble text-brand' : undefined}
          title={t('timeline.assistantActions')}
          badge={isRunning && <StatusBadge status="info" label={t('common:running')} />}
        >
          <ToolRows tools={tools} />
        </ActivityCard>
      )}
      {!isStep && <LiveAnswer run={run} />}
      {streamMedia.length > 0 && <LiveMedia run={run} teamId={teamId} onAddMediaToKnowledge={onAddMediaToKnowledge} />}
      <div className="flex flex-wrap gap-2 empty:hidden">
        <ActivityPill activity={activity} isRunning={isRunning} />
        {isToolStreaming && (
          <Pill className="text-info">
            <Wrench aria-hidden className="size-3.5 animate-wobble" />
            {t('activity.preparingTools')}
          </Pill>
        )}
      </div>
    </AssistantRow>
  )
}

/** A step of an execution task is told by its own card. */
function isStepRun({ isRunning, activity }: LiveRun): boolean {
  return isRunning && !!activity?.executionStepKey
}

function LiveAnswer({ run }: { run: LiveRun }) {
  const streamText = useRunText(run, 'streamText')
  const thinkingText = useRunText(run, 'thinkingText')
  const { isRunning } = run
  if (streamText === null && !thinkingText) return null
  return (
    <AnswerCard>
      {thinkingText && <ThinkingBlock text={thinkingText} isStreaming={isRunning && !streamText} />}
      {streamText !== null && (streamText || !thinkingText) && (
        <StreamingText text={streamText} isWriting={isRunning} />
      )}
    </AnswerCard>
  )
}

function LiveMedia({ run, ...knowledge }: LiveRunRowProps) {
  const streamText = useRunText(run, 'streamText')
  return <MediaGallery items={run.streamMedia} messageAnnotation={streamText ?? ''} {...knowledge} />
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
