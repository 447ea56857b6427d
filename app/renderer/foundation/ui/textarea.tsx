import type { ComponentProps } from 'react'
import { cn } from './cn'
import { FIELD_CLASSES } from './input'

export function Textarea({ className, ...props }: ComponentProps<'textarea'>) {
  return <textarea className={cn(FIELD_CLASSES, 'min-h-16 px-2.5 py-1.5 leading-5', className)} {...props} />
}
