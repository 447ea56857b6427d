import type { TextKey } from '@/foundation/texts/translator'

/** Short labels for the activity of a run, for the chat header. Phases without a label are shown as "Running...". */
export const ACTIVITY_SHORT_LABELS: Readonly<Record<string, TextKey<'chat'> | undefined>> = {
  thinking: 'activity.thinkingShort',
  tool_exec: 'activity.runningToolShort',
  streaming: 'activity.respondingShort',
  compacting: 'activity.compactingShort',
  retrying: 'activity.retryingShort',
  leader_processing: 'activity.leaderProcessingShort',
}
