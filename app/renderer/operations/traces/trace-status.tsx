import { CircleCheck, CircleDashed, CircleDot, CircleX, LoaderCircle, type LucideIcon, Minus } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge, type BadgeVariant } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import type { TraceStatus } from './trace'

type Kind = 'done' | 'failed' | 'running' | 'pending' | 'other'

const KINDS: Record<string, Kind> = {
  ok: 'done',
  success: 'done',
  completed: 'done',
  error: 'failed',
  failed: 'failed',
  running: 'running',
  pending: 'pending',
}

const ICONS: Record<Kind, [icon: LucideIcon, className: string]> = {
  done: [CircleCheck, 'text-success'],
  failed: [CircleX, 'text-danger'],
  running: [LoaderCircle, 'animate-spin text-info'],
  pending: [CircleDashed, 'text-muted-foreground'],
  other: [CircleDot, 'text-muted-foreground'],
}

/** The status of a run as an icon. */
export function TraceStatusIcon({ status }: { status: TraceStatus | undefined }) {
  const [Icon, className] = ICONS[kindOf(status)]
  const label = useStatusLabel(status)
  return (
    <span title={label} className="inline-flex">
      <Icon aria-hidden className={cn('size-4', className)} />
      <span className="sr-only">{label}</span>
    </span>
  )
}

const BADGES: Record<Kind, [icon: LucideIcon, variant: BadgeVariant, className?: string]> = {
  // Most steps are completed, so their badge is less prominent.
  done: [CircleCheck, 'ghost', '-mx-1.5 max-w-none [&_svg]:text-success'],
  failed: [CircleX, 'destructive'],
  running: [LoaderCircle, 'info', '[&_svg]:animate-spin'],
  pending: [LoaderCircle, 'info', '[&_svg]:animate-spin'],
  other: [Minus, 'secondary'],
}

/** The status as a badge. On phones, only the icon is visible. */
export function TraceStatusBadge({ status }: { status: TraceStatus | undefined }) {
  const [Icon, variant, className] = BADGES[kindOf(status)]
  return (
    <Badge variant={variant} className={className}>
      <Icon aria-hidden />
      <span className="max-sm:sr-only">{useStatusLabel(status)}</span>
    </Badge>
  )
}

function kindOf(status: TraceStatus | undefined): Kind {
  return KINDS[status ?? ''] ?? 'other'
}

function useStatusLabel(status: TraceStatus | undefined): string {
  const { tOr } = useTexts('traces')
  return tOr(`statuses.${status || 'unknown'}`, status ?? '')
}
