import type { ReactNode } from 'react'
import { cn } from './cn'
import { InfoLabel } from './info-label'

interface FormFieldProps {
  /** The control's id. */
  id: string
  label: ReactNode
  required?: boolean
  tip?: string
  /** Stands under the control unless there is an error. */
  hint?: ReactNode
  error?: string
  /** The control is a group of several, which names the label by `aria-labelledby`: the id with "-label". */
  group?: boolean
  className?: string
  children: ReactNode
}

/** A label, its control, and under it the error or the hint. The control names both by `notesOf`. */
export function FormField({ id, label, required, tip, hint, error, group, className, children }: FormFieldProps) {
  const note = error ?? hint
  return (
    <div className={cn('flex min-w-0 flex-col gap-1.5', className)}>
      <InfoLabel field={id} group={group} required={required} tip={tip}>
        {label}
      </InfoLabel>
      {children}
      {note && (
        <p
          id={`${id}-note`}
          data-problem={error ? '' : undefined}
          className={cn('text-xs', error ? 'text-danger' : 'text-muted-foreground')}
        >
          {note}
        </p>
      )}
    </div>
  )
}
