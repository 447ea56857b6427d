import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { LocalTime } from '@/foundation/ui/local-time'
import { type CronJob, knownTime, nextRunOf } from '../cron-job'
import { CronStatusBadge } from '../cron-status-badge'
import { formatCountdown } from '../cron-texts'

export function JobTimes({ job, nowMs }: { job: CronJob; nowMs: number }) {
  const { t } = useTexts('cron')
  const { enabled, state, createdAtMs } = job
  return (
    <dl className="flex flex-col text-xs tabular-nums not-stacked:whitespace-nowrap">
      <Time label={t('status.createdAt')}>
        <LocalTime date={knownTime(createdAtMs)} form="minute" none={t('status.unknownTime')} />
      </Time>
      <Time label={t('status.lastRun')}>
        <LocalTime date={knownTime(state?.lastRunAtMs)} form="minute" none={t('status.neverRan')} />
        <CronStatusBadge status={state?.lastStatus} />
      </Time>
      <Time label={t('status.nextRun')}>
        <LocalTime date={nextRunOf(job)} form="minute" none={t('status.noNextRun')} />
      </Time>
      <Time label={t('status.countdownLabel')}>
        {enabled ? formatCountdown(state?.nextRunAtMs, nowMs, t) : t('status.countdown.disabled')}
      </Time>
    </dl>
  )
}

function Time({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex items-center gap-x-1.5 stacked:flex-wrap">
      <dt className="text-muted-foreground">{label}:</dt>
      <dd className="flex items-center gap-x-2 stacked:flex-wrap">{children}</dd>
    </div>
  )
}
