import type { ComponentProps, ReactNode } from 'react'
import { cn } from './cn'
import { TONE_BADGE_CLASSES, type Tone } from './tone'

interface AlertProps extends ComponentProps<'div'> {
  variant?: 'default' | 'destructive'
  /** Replaces the colours of the variant. */
  tone?: Tone
  icon?: ReactNode
}

/** A notice within the page. Screen readers announce it when it appears, a destructive one immediately. */
export function Alert({ variant = 'default', tone, icon, className, children, ...props }: AlertProps) {
  const shownTone = tone ?? (variant === 'destructive' ? 'danger' : undefined)
  return (
    <div
      role={shownTone === 'danger' ? 'alert' : 'status'}
      className={cn(
        'flex gap-2.5 rounded-lg border px-3 py-2.5 text-sm',
        shownTone ? TONE_BADGE_CLASSES[shownTone] : 'border-border bg-surface text-foreground',
        className,
      )}
      {...props}
    >
      {icon && <span className="flex h-5 shrink-0 items-center [&_svg]:size-4">{icon}</span>}
      <div className="flex min-w-0 flex-1 flex-col gap-0.5">{children}</div>
    </div>
  )
}

export function AlertTitle({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn('font-medium', className)} {...props} />
}

export function AlertDescription({ className, ...props }: ComponentProps<'div'>) {
  return <div className={cn('wrap-anywhere text-foreground', className)} {...props} />
}
