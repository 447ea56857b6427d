import { Circle, CircleCheck, CircleX } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { formatDuration } from '../format/durations'
import { cn } from './cn'
import { Count } from './count'
import { Spinner } from './spinner'

interface Step {
  id: string
  label: string
  status: 'pending' | 'running' | 'done' | 'error'
  detail?: string
  current?: number
  total?: number
  errorMessage?: string
}

interface ProgressStepListProps {
  steps: Step[]
  /** Seconds since the start. */
  elapsed?: number
  className?: string
}

export function ProgressStepList({ steps, elapsed, className }: ProgressStepListProps) {
  return (
    <div className={cn('flex flex-col gap-2 text-sm', className)}>
      <ul className="flex flex-col gap-2">
        {steps.map((step) => (
          <ProgressStepRow key={step.id} step={step} />
        ))}
      </ul>
      {elapsed !== undefined && (
        <p className="text-muted-foreground text-xs tabular-nums">
          {formatDuration(elapsed * 1000, { wholeSeconds: true })}
        </p>
      )}
    </div>
  )
}

function ProgressStepRow({ step }: { step: Step }) {
  const { t } = useTexts('common')
  const { label, status, current = 0, total = 0 } = step
  const detail = step.detail || (status === 'done' && total > 0 ? `${total} ${t('items', { count: total })}` : '')
  return (
    <li className="flex gap-2">
      <span className="flex h-5 items-center">
        <StepIcon status={status} />
      </span>
      <div className="flex min-w-0 flex-1 flex-col gap-1">
        <div className="flex justify-between gap-3">
          <span className={cn(status === 'pending' && 'text-muted-foreground')}>{label}</span>
          {detail && <span className="truncate text-muted-foreground text-xs leading-5">{detail}</span>}
        </div>
        {status === 'running' && total > 0 && (
          <div className="flex items-center gap-2">
            <div
              role="progressbar"
              aria-label={label}
              aria-valuemin={0}
              aria-valuemax={total}
              aria-valuenow={Math.min(current, total)}
              className="h-1 flex-1 overflow-hidden rounded-full bg-hover"
            >
              <div
                className="h-full rounded-full bg-primary transition-[width]"
                style={{ width: `${Math.min(100, (current / total) * 100)}%` }}
              />
            </div>
            <span className="text-muted-foreground text-xs tabular-nums">
              <Count value={current} />/<Count value={total} />
            </span>
          </div>
        )}
        {status === 'error' && step.errorMessage && (
          <p className="wrap-anywhere text-danger text-xs">{step.errorMessage}</p>
        )}
      </div>
    </li>
  )
}

function StepIcon({ status }: { status: Step['status'] }) {
  if (status === 'done') return <CircleCheck aria-hidden className="size-4 text-success" />
  if (status === 'error') return <CircleX aria-hidden className="size-4 text-danger" />
  if (status === 'running') return <Spinner className="text-brand" />
  return <Circle aria-hidden className="size-4 text-muted-foreground/60" />
}
