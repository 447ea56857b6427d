import type { ComponentProps } from 'react'
import { cn } from './cn'

const VARIANTS = {
  default: 'bg-primary text-primary-foreground hover:bg-primary-hover',
  secondary: 'bg-muted text-foreground hover:bg-hover',
  outline: 'border border-input bg-surface text-foreground hover:bg-muted',
  ghost: 'text-foreground hover:bg-muted',
  destructive: 'bg-danger-solid text-on-solid hover:bg-danger-solid/88',
  link: 'text-brand underline-offset-4 hover:underline',
}

const SIZES = {
  xs: 'h-6 gap-1 rounded-sm px-2 text-xs pointer-coarse:h-control-sm [&_svg]:size-3.5',
  sm: 'h-control-sm gap-1.5 px-2.5 text-sm [&_svg]:size-3.5',
  default: 'h-control gap-2 px-3 text-sm [&_svg]:size-4',
  lg: 'h-control-lg gap-2 px-4 text-base [&_svg]:size-4',
  icon: 'size-control [&_svg]:size-4',
  'icon-xs': 'size-6 rounded-sm pointer-coarse:size-control-sm [&_svg]:size-3.5',
}

export interface ButtonLook {
  variant?: keyof typeof VARIANTS
  size?: keyof typeof SIZES
}

/** A native button: inside a form it submits unless `type="button"` is given. */
export function Button({ variant, size, className, ...props }: ComponentProps<'button'> & ButtonLook) {
  return <button className={cn(buttonClasses({ variant, size }), className)} {...props} />
}

/** The look of a button for what is none, such as a link: `<Link className={buttonClasses({ variant: 'outline' })}>`. */
export function buttonClasses({ variant = 'default', size = 'default' }: ButtonLook = {}) {
  return cn(
    'inline-flex shrink-0 select-none items-center justify-center whitespace-nowrap rounded-md font-medium transition-colors',
    'disabled:pointer-events-none disabled:opacity-50 [&_svg]:pointer-events-none [&_svg]:shrink-0',
    VARIANTS[variant],
    SIZES[size],
  )
}
