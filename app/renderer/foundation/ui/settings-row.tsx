import { type ReactNode, useId } from 'react'
import { cn } from './cn'
import { FieldNote, type FormFieldProps } from './form-field'
import { InfoLabel } from './info-label'

interface SettingsRowProps extends Omit<FormFieldProps, 'id'> {
  /** The control's id, where the label names one. */
  id?: string
}

/** One setting: what it is on the left, its control on the right, below each other where there is no room. */
export function SettingsRow({ id, label, required, tip, hint, error, group, className, children }: SettingsRowProps) {
  return (
    <div className={cn('flex min-h-11 flex-wrap items-center justify-between gap-x-6 gap-y-1.5 py-2', className)}>
      <div className="min-w-0 max-w-prose flex-1 basis-56">
        <InfoLabel field={id} group={group} required={required} tip={tip}>
          {label}
        </InfoLabel>
        <FieldNote id={id} hint={hint} error={error} />
      </div>
      <div className="flex shrink-0 items-center gap-2">{children}</div>
    </div>
  )
}

interface SettingsSectionProps {
  title?: ReactNode
  description?: ReactNode
  /** Beside the title: a switch for the whole section, or a button. */
  action?: ReactNode
  /** Rows between hairlines unless given: `fields` below each other, or `open` for what brings frames of its own. */
  layout?: keyof typeof LAYOUTS
  /** Its one field is called the same, and two things by one name would confuse those who hear the page. */
  unnamed?: boolean
  className?: string
  children?: ReactNode
}

/** A group of settings under one title, which names it as a region of the page. */
export function SettingsSection(props: SettingsSectionProps) {
  const { title, description, action, layout = 'rows', unnamed, className, children } = props
  const id = useId()
  return (
    <section aria-labelledby={title && !unnamed ? id : undefined} className="flex flex-col gap-2.5">
      {title && (
        <div className="flex flex-wrap items-start justify-between gap-x-4 gap-y-2">
          <div className="min-w-0 flex-1 basis-56">
            <h2 id={id} className="font-semibold text-base">
              {title}
            </h2>
            {description && <p className="max-w-prose text-muted-foreground text-sm">{description}</p>}
          </div>
          {action}
        </div>
      )}
      {children && <div className={cn('flex flex-col', LAYOUTS[layout], className)}>{children}</div>}
    </section>
  )
}

const FRAME = 'rounded-lg border border-border bg-surface px-4'
const LAYOUTS = { rows: `${FRAME} divide-y divide-border`, fields: `${FRAME} gap-4 py-4`, open: 'gap-4' }
