import type { ComponentProps, ReactNode } from 'react'
import { cn } from './cn'
import { TONE_DOT_CLASSES, type Tone } from './tone'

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

export function StatusBadge({ status, label, className, ...props }: StatusBadgeProps) {
  return (
    <span
      className={cn(
        'inline-flex h-5 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-full border border-border bg-surface px-2 font-medium text-foreground text-xs',
        className,
      )}
      {...props}
    >
      <span aria-hidden className={cn('size-1.5 rounded-full', TONE_DOT_CLASSES[TONES[status]])} />
      {label}
    </span>
  )
}
