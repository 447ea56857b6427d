import { ChevronDown, CircleCheck, CircleX, Zap } from 'lucide-react'
import { useId, useState } from 'react'
import { formatDuration } from '@/foundation/format/durations'
import { formatCount } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { LocalTime } from '@/foundation/ui/local-time'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import type { CronRunEntry } from '../cron-job'
import { LastError } from './agent-and-status-section'
import { firstLine, hasFailed } from './run-entry'

/** One run. It expands to show the output or the error. */
export function CronRunEntryRow({ entry }: { entry: CronRunEntry }) {
  const [isOpen, setOpen] = useState(false)
  const details = useId()
  const { summary, error, validationReasonCode, deliveryErrorCode } = entry
  const hasDetails = !!(summary || error || validationReasonCode || deliveryErrorCode)
  if (!hasDetails) {
    return (
      <li className={LINE}>
        <RunLine entry={entry} />
      </li>
    )
  }
  return (
    <li>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={details}
        onClick={() => setOpen(!isOpen)}
        className={cn(LINE, 'w-full text-left -outline-offset-2 hover:bg-muted')}
      >
        <RunLine entry={entry} />
        <ChevronDown
          aria-hidden
          className={cn('size-4 shrink-0 text-muted-foreground transition-transform', isOpen && 'rotate-180')}
        />
      </button>
      {isOpen && (
        <div id={details} className="flex flex-col gap-3 px-3 pt-1 pb-4 text-sm sm:pl-10">
          <RunDetails entry={entry} />
        </div>
      )}
    </li>
  )
}

const LINE = 'flex min-h-11 items-center gap-3 px-3 py-2 text-sm'

function RunLine({ entry }: { entry: CronRunEntry }) {
  const { t } = useTexts('cron')
  const { ts, durationMs, error, summary, inputTokens, outputTokens } = entry
  const failed = hasFailed(entry)
  return (
    <span className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-1">
      {failed ? (
        <CircleX aria-hidden className="size-4 shrink-0 text-danger" />
      ) : (
        <CircleCheck aria-hidden className="size-4 shrink-0 text-success" />
      )}
      <LocalTime date={ts} form="dateTime" />
      {!!durationMs && (
        <Badge variant="outline" className="max-sm:hidden">
          <Zap aria-hidden />
          {formatDuration(durationMs, { decimalMinutes: true })}
        </Badge>
      )}
      <span className="min-w-0 flex-1 truncate text-muted-foreground max-sm:order-last max-sm:basis-full">
        {firstLine(error) || firstLine(summary)}
      </span>
      {!!inputTokens && (
        <span className="text-muted-foreground text-xs tabular-nums max-sm:hidden">
          {formatCount(inputTokens)}/{formatCount(outputTokens)}
        </span>
      )}
      <StatusBadge status={failed ? 'error' : 'success'} label={t(failed ? 'detail.failed' : 'detail.succeeded')} />
      <DeliveryStatus status={entry.deliveryStatus} />
    </span>
  )
}

function DeliveryStatus({ status }: { status: string | undefined }) {
  const { t } = useTexts('cron')
  if (!status || status === 'not_requested') return null
  if (status === 'sent') return <StatusBadge status="success" label={t('status.notificationSent')} />
  if (status === 'unknown_outcome') return <StatusBadge status="warning" label={t('status.deliveryUnknown')} />
  return <StatusBadge status="default" label={t('status.deliveryPending')} />
}

function RunDetails({ entry }: { entry: CronRunEntry }) {
  const { t } = useTexts('cron')
  const { summary, error, validationReasonCode, deliveryErrorCode, durationMs, inputTokens, outputTokens } = entry
  return (
    <>
      {summary && <MarkdownRenderer content={summary} />}
      {error && <LastError text={error} />}
      {validationReasonCode && <p>{t('detail.validation', { code: validationReasonCode })}</p>}
      {deliveryErrorCode && <p>{t('detail.deliveryError', { code: deliveryErrorCode })}</p>}
      {(!!durationMs || !!inputTokens) && (
        <p className="flex gap-x-3 text-muted-foreground text-xs tabular-nums sm:hidden">
          {!!durationMs && <span>{formatDuration(durationMs, { decimalMinutes: true })}</span>}
          {!!inputTokens && (
            <span>{t('detail.tokens', { input: formatCount(inputTokens), output: formatCount(outputTokens) })}</span>
          )}
        </p>
      )}
    </>
  )
}
