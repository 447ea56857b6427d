import type { ComponentProps } from 'react'
import { cn } from './cn'
import { TONE_BADGE_CLASSES } from './tone'

const VARIANTS = {
  default: TONE_BADGE_CLASSES.brand,
  secondary: 'border-transparent bg-muted text-foreground',
  destructive: TONE_BADGE_CLASSES.danger,
  outline: 'border-border text-foreground',
  ghost: 'border-transparent text-muted-foreground',
  link: 'border-transparent text-brand underline-offset-2 hover:underline',
  success: TONE_BADGE_CLASSES.success,
  warning: TONE_BADGE_CLASSES.warning,
  info: TONE_BADGE_CLASSES.info,
}

export type BadgeVariant = keyof typeof VARIANTS

export function Badge({
  variant = 'default',
  className,
  ...props
}: ComponentProps<'span'> & { variant?: BadgeVariant }) {
  return (
    <span
      className={cn(
        'inline-flex h-5 max-w-full shrink-0 items-center gap-1 overflow-hidden whitespace-nowrap rounded-sm border px-1.5 font-medium text-xs tabular-nums [&_svg]:size-3 [&_svg]:shrink-0',
        VARIANTS[variant],
        className,
      )}
      {...props}
    />
  )
}
