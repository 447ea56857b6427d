import type { ComponentProps } from 'react'
import { cn } from './cn'

export function Label({ className, htmlFor, ...props }: ComponentProps<'label'>) {
  // biome-ignore lint/a11y/noLabelWithoutControl: the caller gives the text and the field's id
  return <label htmlFor={htmlFor} className={cn('wrap-anywhere font-medium text-sm leading-5', className)} {...props} />
}

/** Beside the label of a field that can't be left empty. Its control tells screen readers by `required`. */
export function RequiredMark() {
  return (
    <span aria-hidden className="ml-1 text-danger">
      *
    </span>
  )
}
