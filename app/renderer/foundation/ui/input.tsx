import type { ComponentProps } from 'react'
import { cn } from './cn'

/** The frame that every field shares: input, text area, select, combobox. */
export const FIELD_CLASSES = cn(
  'w-full min-w-0 rounded-md border border-input bg-surface text-foreground text-sm transition-colors',
  'placeholder:text-faint-foreground hover:border-muted-foreground pointer-coarse:text-base',
  'focus-visible:border-ring focus-visible:outline-2 focus-visible:outline-ring/35 focus-visible:outline-offset-0',
  'disabled:cursor-not-allowed disabled:bg-muted disabled:opacity-60 [&[readonly]]:bg-muted',
  'aria-invalid:border-danger aria-invalid:outline-danger/35',
)

export interface InputProps extends ComponentProps<'input'> {
  /** Not "number", which reads "35.000" as 35: see `foundation/form/number-field.tsx`. */
  type?: 'text' | 'email' | 'password' | 'search' | 'tel' | 'url' | 'date' | 'time' | 'datetime-local' | 'file'
}

export function Input({ className, ...props }: InputProps) {
  return (
    <input
      className={cn(
        FIELD_CLASSES,
        'h-control text-ellipsis px-2.5',
        'file:mr-3 file:h-full file:border-0 file:bg-transparent file:font-medium file:text-foreground file:text-sm',
        className,
      )}
      {...props}
    />
  )
}
