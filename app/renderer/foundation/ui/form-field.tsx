import type { ReactNode } from 'react'
import { cn } from './cn'
import { InfoLabel } from './info-label'
import { Label } from './label'

interface FormFieldProps {
  /** The control's id. */
  id: string
  label: ReactNode
  tip?: string
  /** Stands under the control unless there is an error. */
  hint?: ReactNode
  error?: string
  /** The control is a group of several, which names the label by `aria-labelledby`: the id with "-label". */
  group?: boolean
  className?: string
  children: ReactNode
}

/** A label, its control, and under it the error or the hint, whose id is the control's with "-note". */
export function FormField({ id, label, tip, hint, error, group, className, children }: FormFieldProps) {
  const labelProps = group ? { id: `${id}-label` } : { htmlFor: id }
  const note = error ?? hint
  return (
    <div className={cn('flex min-w-0 flex-col gap-1.5', className)}>
      {tip ? (
        <InfoLabel tip={tip} {...labelProps}>
          {label}
        </InfoLabel>
      ) : (
        <Label {...labelProps}>{label}</Label>
      )}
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
