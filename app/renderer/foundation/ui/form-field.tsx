import type { ReactNode } from 'react'
import { cn } from './cn'
import { InfoLabel } from './info-label'

export interface FormFieldProps {
  /** The control's id. */
  id: string
  label: ReactNode
  required?: boolean
  tip?: string
  /** Shown unless there is an error. */
  hint?: ReactNode
  error?: string
  /** The control is a group of several, which names the label by `aria-labelledby`: the id with "-label". */
  group?: boolean
  className?: string
  children: ReactNode
}

/** A label, its control, and under it the error or the hint. The control names both by `notesOf`. */
export function FormField({ id, label, required, tip, hint, error, group, className, children }: FormFieldProps) {
  return (
    <div className={cn('flex min-w-0 flex-col gap-1.5', className)}>
      <InfoLabel field={id} group={group} required={required} tip={tip}>
        {label}
      </InfoLabel>
      {children}
      <FieldNote id={id} hint={hint} error={error} />
    </div>
  )
}

/** The error of a field or its hint. */
export function FieldNote({ id, hint, error }: Partial<Pick<FormFieldProps, 'id' | 'hint' | 'error'>>) {
  const note = error ?? hint
  if (!note) return null
  return (
    <p
      id={id && `${id}-note`}
      data-problem={error ? '' : undefined}
      className={cn('text-xs', error ? 'text-danger' : 'text-muted-foreground')}
    >
      {note}
    </p>
  )
}
