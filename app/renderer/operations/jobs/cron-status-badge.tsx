import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { type Status, StatusBadge } from '@/foundation/ui/status-badge'
import { type CronJob, type CronStatus, cronJobStatus, normalizeCronStatus } from './cron-job'

interface CronStatusBadgeProps {
  /** Shows the status of the whole job at the time `nowMs`. */
  job?: CronJob
  nowMs?: number
  /** Shows the status of a single run. */
  status?: string
}

/** The status of a job or a run. Renders nothing for an empty status. */
export function CronStatusBadge({ job, nowMs, status }: CronStatusBadgeProps) {
  const { t } = useTexts('cron')
  const known = job ? cronJobStatus(job, nowMs) : normalizeCronStatus(status)
  if (!known) return null
  return (
    <StatusBadge
      status={LOOKS[known]}
      label={t(known === 'pending' ? 'status.deliveryPending' : `status.${known}`)}
      className={cn(known === 'running' && 'motion-safe:animate-pulse')}
    />
  )
}

const LOOKS: Record<CronStatus, Status> = {
  running: 'info',
  ok: 'success',
  error: 'error',
  pending: 'warning',
  overdue: 'warning',
  disabled: 'default',
  unknown: 'default',
}
