import { useTexts } from '@/foundation/texts/use-texts'
import { StatusBadge } from '@/foundation/ui/status-badge'
import { aiDataStatusTone } from './ai-data-display'
import { AIDataTime } from './ai-data-time'

/** Unknown statuses are displayed unchanged. */
export function AIDataStatusBadge({ status }: { status: string }) {
  const { tOr } = useTexts('ai-data')
  return <StatusBadge status={aiDataStatusTone(status)} label={tOr(`status.${status}`, status)} />
}

/** The status of a dataset, with the time if it was archived. */
export function DatasetStatusCell({ status, archivedAt }: { status: string; archivedAt?: string | null }) {
  return (
    <span className="flex flex-wrap items-center gap-x-2 gap-y-0.5">
      <AIDataStatusBadge status={status} />
      {archivedAt && (
        <span className="text-muted-foreground text-xs tabular-nums">
          <AIDataTime time={archivedAt} />
        </span>
      )}
    </span>
  )
}
