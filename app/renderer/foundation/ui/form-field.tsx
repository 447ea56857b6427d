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
  /** The control is a group of several, which refers to the label by `aria-labelledby="<id>-label"`. */
  group?: boolean
  className?: string
  children: ReactNode
}

/**
 * A label, its control, and the error or the hint below. The control needs
 * `aria-describedby={notesOf(id, { error, hint, tip })}`.
 */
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

/** Shows the error of a field, or its hint if there is none. */
export function FieldNote({ id, hint, error }: Partial<Pick<FormFieldProps, 'id' | 'hint' | 'error'>>) {
  const note = error ?? hint
  if (!note) return null
  return (
    <p
      id={id && `${id}-note`}
      data-error={error ? '' : undefined}
      className={cn('text-xs', error ? 'text-danger' : 'text-muted-foreground')}
    >
      {note}
    </p>
  )
}
