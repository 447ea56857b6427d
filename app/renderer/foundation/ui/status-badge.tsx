import type { ComponentProps, ReactNode } from 'react'
import { cn } from './cn'
import { TONE_BADGE_CLASSES, TONE_DOT_CLASSES, type Tone } from './tone'

export type Status = 'success' | 'warning' | 'error' | 'info' | 'default'

const TONES: Record<Status, Tone> = {
  success: 'success',
  warning: 'warning',
  error: 'danger',
  info: 'info',
  default: 'neutral',
}

interface StatusBadgeProps extends Omit<ComponentProps<'span'>, 'children'> {
  status: Status
  label: ReactNode
}

/** Shows a status. `warning` and `error` stand out, because they need attention. All others are a dot with a label. */
export function StatusBadge({ status, label, className, ...props }: StatusBadgeProps) {
  const tone = TONES[status]
  const needsAttention = status === 'warning' || status === 'error'
  return (
    <span
      className={cn(
        'inline-flex h-5 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-full text-xs',
        needsAttention ? ['border px-2 font-medium', TONE_BADGE_CLASSES[tone]] : 'text-muted-foreground',
        className,
      )}
      {...props}
    >
      <span aria-hidden className={cn('size-1.5 rounded-full', TONE_DOT_CLASSES[tone])} />
      {label}
    </span>
  )
}
