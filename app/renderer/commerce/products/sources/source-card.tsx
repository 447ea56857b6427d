import { Check, CircleX, Pause, Play, TriangleAlert } from 'lucide-react'
import { useId } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DescribedBy } from '@/foundation/ui/described-by'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { type CommerceSource, hasSyncIssues, useSetSourceStatus } from '../use-commerce-sources'

export function SourceCard({ source }: { source: CommerceSource }) {
  const { t } = useTexts('product-catalog')
  const { canManage } = useRights()
  const setStatus = useSetSourceStatus()
  const { source_id, account_ref, provider, status, sync_lag_seconds, stale_variants, open_conflicts, failed_events } =
    source
  const isActive = status === 'active'
  const id = useId()
  return (
    <li ref={passFocusToNextRow} className="flex min-w-0 flex-col gap-3 rounded-lg border border-border bg-surface p-3">
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <p id={id} title={account_ref} className="truncate font-medium">
            {account_ref}
          </p>
          <p className="truncate text-muted-foreground text-xs uppercase">{provider}</p>
        </div>
        <SourceStatus source={source} />
      </div>
      <dl className="grid grid-cols-2 gap-x-4 gap-y-1 text-sm">
        <Figure label={t('commerce.syncLag')}>{sync_lag_seconds}s</Figure>
        <Figure label={t('commerce.stale')} tone={stale_variants > 0 ? 'text-warning' : undefined}>
          {stale_variants}
        </Figure>
        <Figure label={t('commerce.conflicts')} tone={open_conflicts > 0 ? 'text-warning' : undefined}>
          {open_conflicts}
        </Figure>
        <Figure label={t('commerce.failures')} tone={failed_events > 0 ? 'text-danger' : undefined}>
          {failed_events}
        </Figure>
      </dl>
      <DescribedBy id={id}>
        <Button
          type="button"
          variant="outline"
          disabled={!canManage}
          onClick={() => setStatus.mutate({ sourceId: source_id, status: isActive ? 'paused' : 'active' })}
        >
          {isActive ? <Pause /> : <Play />}
          {t(isActive ? 'commerce.pause' : 'commerce.resume')}
        </Button>
      </DescribedBy>
    </li>
  )
}

function Figure({ label, tone, children }: { label: string; tone?: string; children: React.ReactNode }) {
  return (
    <div className="flex justify-between gap-2">
      <dt className="text-muted-foreground">{label}:</dt>
      <dd className={cn('font-medium tabular-nums', tone)}>{children}</dd>
    </div>
  )
}

function SourceStatus({ source }: { source: CommerceSource }) {
  const { tOr } = useTexts('product-catalog')
  const { status } = source
  const label = tOr(`commerce.status.${status}`, status)
  if (status === 'unhealthy')
    return (
      <Badge variant="destructive">
        <CircleX />
        {label}
      </Badge>
    )
  if (status !== 'active') return <Badge variant="outline">{label}</Badge>
  return hasSyncIssues(source) ? (
    <Badge variant="warning">
      <TriangleAlert />
      {label}
    </Badge>
  ) : (
    <Badge variant="success">
      <Check />
      {label}
    </Badge>
  )
}
