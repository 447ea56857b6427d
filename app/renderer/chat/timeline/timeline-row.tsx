import type { AddMediaToKnowledge } from '../message/add-to-knowledge-button'
import { ExecutionTaskCard } from '../run/execution-task-card'
import { AssistantRow } from './assistant-row'
import type { LiveRun } from './live-run'
import { MessageRow } from './message-row'
import { NotificationDivider } from './notification-divider'
import type { TimelineEntry } from './timeline-entries'
import { ExecutionStepGroup, ToolGroupCard } from './tool-group-card'

/** A row of the timeline: an entry of the conversation or, at the end, the run in progress. */
export type TimelineItem = TimelineEntry | { id: string; kind: 'run'; run: LiveRun }

interface TimelineRowContext {
  teamId: string
  onAddMediaToKnowledge: AddMediaToKnowledge
  onOpenExecutionTask: (taskId: string) => void
}

export function TimelineRow({ item, ...context }: TimelineRowContext & { item: TimelineItem }) {
  const { teamId, onAddMediaToKnowledge, onOpenExecutionTask } = context
  switch (item.kind) {
    case 'message':
      return <MessageRow message={item.message} teamId={teamId} onAddMediaToKnowledge={onAddMediaToKnowledge} />
    case 'notification':
      return <NotificationDivider text={item.message.content} />
    case 'merged-tools':
      return <ToolGroupCard messages={item.messages} />
    case 'execution-activity-group':
      return <ExecutionStepGroup messages={item.messages} stepTitle={item.stepTitle} />
    case 'execution-task':
      return (
        <AssistantRow>
          <ExecutionTaskCard entry={item.task} onOpenDetails={onOpenExecutionTask} />
        </AssistantRow>
      )
    case 'run':
      return <MessageRow run={item.run} teamId={teamId} onAddMediaToKnowledge={onAddMediaToKnowledge} />
  }
}

/** Estimates the height of a row in pixels, for use until it is measured. */
export function estimateRowHeight(item: TimelineItem): number {
  switch (item.kind) {
    case 'message': {
      const { content, thinking, toolDetails = [], mediaItems = [] } = item.message
      const lines = content.split('\n').reduce((sum, line) => sum + 1 + Math.floor(line.length / 95), 0)
      return 40 + lines * 24 + (thinking ? 40 : 0) + toolDetails.length * 38 + (mediaItems.length ? 230 : 0)
    }
    case 'notification':
      return 28
    case 'merged-tools':
    case 'execution-activity-group':
      return 42 + item.messages.reduce((sum, { toolDetails }) => sum + (toolDetails?.length ?? 0), 0) * 38
    case 'execution-task':
      return 260
    case 'run':
      return 60
  }
}
