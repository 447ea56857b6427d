import type { ReactNode } from 'react'
import { cn } from './cn'
import { InfoLabel } from './info-label'
import { Label } from './label'

interface SettingsRowProps {
  /** The control's id, which the label names. */
  id?: string
  label: ReactNode
  tip?: string
  hint?: ReactNode
  className?: string
  /** The control, or what stands in its place. */
  children: ReactNode
}

/** One setting: what it is on the left, its control on the right, below each other where there is no room. */
export function SettingsRow({ id, label, tip, hint, className, children }: SettingsRowProps) {
  return (
    <div className={cn('flex min-h-11 flex-wrap items-center justify-between gap-x-6 gap-y-1.5 py-2', className)}>
      <div className="min-w-0 max-w-prose flex-1 basis-56">
        {tip ? (
          <InfoLabel htmlFor={id} tip={tip}>
            {label}
          </InfoLabel>
        ) : (
          <Label htmlFor={id}>{label}</Label>
        )}
        {hint && (
          <p id={id && `${id}-note`} className="text-muted-foreground text-xs">
            {hint}
          </p>
        )}
      </div>
      <div className="flex shrink-0 items-center gap-2">{children}</div>
    </div>
  )
}

interface SettingsSectionProps {
  title: ReactNode
  description?: ReactNode
  /** Beside the title: a switch for the whole section, or a button. */
  action?: ReactNode
  className?: string
  children?: ReactNode
}

/** A group of settings under one title: rows between hairlines, or fields. */
export function SettingsSection({ title, description, action, className, children }: SettingsSectionProps) {
  return (
    <section className="flex flex-col gap-2.5">
      <div className="flex items-start justify-between gap-4">
        <div className="min-w-0">
          <h2 className="font-semibold text-base">{title}</h2>
          {description && <p className="max-w-prose text-muted-foreground text-sm">{description}</p>}
        </div>
        {action}
      </div>
      {children && (
        <div
          className={cn(
            'flex flex-col divide-y divide-border rounded-lg border border-border bg-surface px-4',
            className,
          )}
        >
          {children}
        </div>
      )}
    </section>
  )
}
