import type { TextKey } from '@/foundation/texts/translator'

/** The short words of the chat header for what a run is doing. A phase outside this table shows as "Running...". */
export const ACTIVITY_SHORT_LABELS: Readonly<Record<string, TextKey<'chat'> | undefined>> = {
  thinking: 'activity.thinkingShort',
  tool_exec: 'activity.runningToolShort',
  streaming: 'activity.respondingShort',
  compacting: 'activity.compactingShort',
  retrying: 'activity.retryingShort',
  leader_processing: 'activity.leaderProcessingShort',
}
