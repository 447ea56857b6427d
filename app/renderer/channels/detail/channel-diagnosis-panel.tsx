import { RefreshCw, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { toTimestamp } from '@/foundation/format/dates'
import { useIsNarrowScreen } from '@/foundation/hooks/use-is-narrow-screen'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Disclosure } from '@/foundation/ui/disclosure'
import { LocalTime } from '@/foundation/ui/local-time'
import { type ChannelRemediationAction, getChannelStatusPresentation } from '../channel-health'
import type { ChannelRuntimeStatus } from '../channel-instance'
import { useCheckedLabel } from '../use-checked-label'
import type { ChannelAction } from './channel-detail-header'

interface ChannelDiagnosisPanelProps {
  status: ChannelRuntimeStatus
  enabled: boolean
  remediation?: ChannelRemediationAction
  /** The action that solves the problem. */
  action?: ChannelAction
}

/** Explains a channel's problem, since when it exists, and what to do about it. */
export function ChannelDiagnosisPanel({ status, enabled, remediation, action }: ChannelDiagnosisPanelProps) {
  const { t } = useTexts('channel-detail')
  const isNarrow = useIsNarrowScreen()
  const presentation = getChannelStatusPresentation(status, enabled, t)
  const hint = remediation?.hint || t('reviewDiagnostics')
  const recommended = remediation?.label ?? t('channels:actions.inspect')
  const what = status.summary || presentation.label
  const headline = <p className="text-sm">{remediation?.headline || hint}</p>
  const advice = (
    <div className="flex flex-col gap-0.5">
      <h2 className="text-muted-foreground text-xs">{t('recommendedAction')}</h2>
      {action?.label !== recommended && <p className="font-medium text-sm">{recommended}</p>}
      <p className="text-muted-foreground text-sm">{hint}</p>
    </div>
  )
  const button = action && (
    <Button type="button" className="w-fit" disabled={action.isPending} onClick={action.onClick}>
      <RefreshCw className={cn(action.isPending && 'animate-spin')} />
      {action.label}
    </Button>
  )
  const detail = status.detail && (
    <Disclosure label={t('technicalDetail')}>
      <p className="wrap-anywhere font-mono text-xs">{status.detail}</p>
    </Disclosure>
  )
  const timeline = <HealthTimeline status={status} />
  const box = cn('rounded-lg border border-border p-4', presentation.surfaceClass)

  if (isNarrow)
    return (
      <section className={cn(box, 'flex flex-col gap-2 pt-2')}>
        <Disclosure
          label={
            <>
              <TriangleAlert aria-hidden className="size-4 shrink-0" />
              <span className="wrap-anywhere">{what}</span>
            </>
          }
        >
          <div className="flex flex-col gap-3">
            {headline}
            {advice}
            {detail}
            {timeline}
          </div>
        </Disclosure>
        {button}
      </section>
    )
  return (
    <section className={cn(box, 'grid gap-x-8 gap-y-4 lg:grid-cols-[1fr_18rem]')}>
      <div className="flex flex-col gap-3">
        <div className="flex flex-col gap-0.5">
          <h2 className="flex items-center gap-1.5 text-muted-foreground text-xs">
            <TriangleAlert aria-hidden className="size-3.5" />
            {t('whatHappened')}
          </h2>
          <p className="wrap-anywhere font-semibold text-lg leading-6">{what}</p>
          {headline}
        </div>
        {advice}
        {button}
        {detail}
      </div>
      {timeline}
    </section>
  )
}

function HealthTimeline({ status }: { status: ChannelRuntimeStatus }) {
  const { t } = useTexts('channel-detail')
  const checked = useCheckedLabel(status)
  const { consecutive_failures, failure_count } = status
  const failures = consecutive_failures
    ? t('timeline.failureStreak', { count: consecutive_failures })
    : failure_count && t('timeline.failureTotal', { count: failure_count })
  const rows: [string, ReactNode][] = [
    [t('timeline.firstFailed'), timeOf(status.first_failed_at)],
    [t('timeline.lastChecked'), timeOf(status.checked_at)],
    [t('timeline.failures'), failures],
    [t('timeline.lastHealthy'), timeOf(status.last_healthy_at)],
  ]
  const known = rows.filter(([, value]) => value)
  return (
    <div className="flex flex-col gap-2">
      <h2 className="text-muted-foreground text-xs">{t('timeline.title')}</h2>
      {known.length > 0 ? (
        <dl className="flex flex-col gap-1.5 text-sm">
          {known.map(([label, value]) => (
            <div key={label} className="flex justify-between gap-4">
              <dt className="text-muted-foreground">{label}</dt>
              <dd className="text-right tabular-nums">{value}</dd>
            </div>
          ))}
        </dl>
      ) : (
        <p className="text-muted-foreground text-sm">{checked || t('timeline.noData')}</p>
      )}
    </div>
  )
}

const timeOf = (date: string | undefined) => toTimestamp(date) !== undefined && <LocalTime date={date} form="weeks" />
