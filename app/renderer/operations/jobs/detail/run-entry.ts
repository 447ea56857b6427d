import type { CronRunEntry } from '../cron-job'

/** A run whose output failed validation counts as failed, even if its `status` is "ok". */
export function hasFailed({ status, executionStatus }: CronRunEntry): boolean {
  if (executionStatus === 'failed' || executionStatus === 'validation_failed') return true
  return status !== 'ok' && status !== 'success'
}

export function firstLine(text: string | undefined): string {
  return text?.trim().split('\n', 1)[0] ?? ''
}
