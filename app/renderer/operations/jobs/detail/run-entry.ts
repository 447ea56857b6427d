import type { CronRunEntry } from '../cron-job'

/** An answer that didn't pass its checks failed too, though the agent's run went well. */
export function hasFailed({ status, executionStatus }: CronRunEntry): boolean {
  if (executionStatus === 'failed' || executionStatus === 'validation_failed') return true
  return status !== 'ok' && status !== 'success'
}

export function firstLine(text: string | undefined): string {
  return text?.trim().split('\n', 1)[0] ?? ''
}
