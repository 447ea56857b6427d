import type { ComponentProps } from 'react'
import { cn } from './cn'

interface LabelProps extends ComponentProps<'label'> {
  required?: boolean
}

export function Label({ required, className, htmlFor, children, ...props }: LabelProps) {
  return (
    <label htmlFor={htmlFor} className={cn('wrap-anywhere font-medium text-sm leading-5', className)} {...props}>
      {children}
      {required && <RequiredMark />}
    </label>
  )
}

/** Marks a required field. For screen readers the control needs `aria-required`. */
export function RequiredMark() {
  return (
    <span aria-hidden className="text-danger">
      {' *'}
    </span>
  )
}
