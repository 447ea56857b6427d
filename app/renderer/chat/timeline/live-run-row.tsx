import { Wrench } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { StatusBadge } from '@/foundation/ui/status-badge'
import type { MediaItem } from '../chat-message'
import type { AddMediaToKnowledge } from '../message/add-to-knowledge-button'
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
  const { sessionKey, toolStream, streamMedia, blockReplies, activity, isRunning, isToolStreaming } = run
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
      {!isStep && <LiveAnswer sessionKey={sessionKey} isRunning={isRunning} />}
      {streamMedia.length > 0 && (
        <LiveMedia
          sessionKey={sessionKey}
          items={streamMedia}
          teamId={teamId}
          onAddMediaToKnowledge={onAddMediaToKnowledge}
        />
      )}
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

function LiveAnswer({ sessionKey, isRunning }: { sessionKey: string; isRunning: boolean }) {
  const streamText = useRunText(sessionKey, 'streamText')
  const thinkingText = useRunText(sessionKey, 'thinkingText')
  if (streamText === null && !thinkingText) return null
  return (
    <div className="flex flex-col gap-3 pt-1">
      {thinkingText && <ThinkingBlock text={thinkingText} isStreaming={isRunning && !streamText} />}
      {streamText !== null && (streamText || !thinkingText) && (
        <StreamingText text={streamText} isWriting={isRunning} />
      )}
    </div>
  )
}

function LiveMedia({
  sessionKey,
  items,
  ...knowledge
}: Omit<LiveRunRowProps, 'run'> & { sessionKey: string; items: MediaItem[] }) {
  const streamText = useRunText(sessionKey, 'streamText')
  return <MediaGallery items={items} messageAnnotation={streamText ?? ''} {...knowledge} />
}

function LiveExecutionStepGroup({ run: { sessionKey, toolStream, activity } }: { run: LiveRun }) {
  const { t } = useTexts('chat')
  const thinkingText = useRunText(sessionKey, 'thinkingText')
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
