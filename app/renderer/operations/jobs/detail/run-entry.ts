import type { CronRunEntry } from '../cron-job'

/** An answer that didn't pass its checks failed too, though the agent's run went well. */
export function hasFailed({ status, executionStatus }: CronRunEntry): boolean {
  if (executionStatus === 'failed' || executionStatus === 'validation_failed') return true
  return status !== 'ok' && status !== 'success'
}

export function firstLine(text: string | undefined): string {
  return text?.trim().split('\n', 1)[0] ?? ''
}

/** "850ms", "1.5s", "1.5m" */
export function formatRunDuration(milliseconds: number | undefined): string {
  if (!milliseconds) return '-'
  if (milliseconds < 1000) return `${Math.floor(milliseconds)}ms`
  if (milliseconds < 60_000) return `${(milliseconds / 1000).toFixed(1)}s`
  return `${(milliseconds / 60_000).toFixed(1)}m`
}
