import { type ReactNode, useId } from 'react'
import { cn } from './cn'
import { FieldNote, type FormFieldProps } from './form-field'
import { InfoLabel } from './info-label'

interface SettingsRowProps extends Omit<FormFieldProps, 'id'> {
  /** The id of the control, if the label belongs to a single one. */
  id?: string
}

/** One setting, with the label on the left and the control on the right, or below each other on narrow screens. */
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
  /** Next to the title: a switch for the whole section, or a button. */
  action?: ReactNode
  /**
   * `rows`, the default, draws lines between the children. `fields` stacks them in a frame. `open` has no frame, for
   * children with their own.
   */
  layout?: keyof typeof LAYOUTS
  /**
   * Omits the accessible name of the section. Use it if the only field has the same label, which screen readers would
   * read twice.
   */
  unnamed?: boolean
  className?: string
  children?: ReactNode
}

/** A group of settings with a title, which is also the accessible name of the section. */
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
