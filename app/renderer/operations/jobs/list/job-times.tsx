import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { type CronJob, knownTime, nextRunOf } from '../cron-job'
import { CronStatusBadge } from '../cron-status-badge'
import { formatCountdown, formatCronDateTime } from '../cron-texts'

/** When a job was made, ran last and runs next. */
export function JobTimes({ job, nowMs }: { job: CronJob; nowMs: number }) {
  const { t, language } = useTexts('cron')
  const { enabled, state, createdAtMs } = job
  const timeOr = (time: number | undefined, none: string) => formatCronDateTime(time, language) || none
  return (
    <dl className="flex flex-col text-xs tabular-nums md:whitespace-nowrap">
      <Time label={t('status.createdAt')}>{timeOr(knownTime(createdAtMs), t('status.unknownTime'))}</Time>
      <Time label={t('status.lastRun')}>
        {timeOr(knownTime(state?.lastRunAtMs), t('status.neverRan'))}
        <CronStatusBadge status={state?.lastStatus} />
      </Time>
      <Time label={t('status.nextRun')}>{timeOr(nextRunOf(job), t('status.noNextRun'))}</Time>
      <Time label={t('status.countdownLabel')}>
        {enabled ? formatCountdown(state?.nextRunAtMs, nowMs, t) : t('status.countdown.disabled')}
      </Time>
    </dl>
  )
}

function Time({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex items-center gap-x-1.5 max-md:flex-wrap">
      <dt className="text-muted-foreground">{label}:</dt>
      <dd className="flex items-center gap-x-2 max-md:flex-wrap">{children}</dd>
    </div>
  )
}
