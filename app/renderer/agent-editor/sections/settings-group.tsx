import type { ReactNode } from 'react'
import { Disclosure } from '@/foundation/ui/disclosure'

interface SettingsGroupProps {
  title: string
  description?: string
  children: ReactNode
}

/** A group of related rows within a longer list of settings. */
export function SettingsGroup({ title, description, children }: SettingsGroupProps) {
  return (
    <>
      <div className="pt-5 pb-2">
        <h3 className="font-medium text-sm">{title}</h3>
        {description && <p className="text-muted-foreground text-xs">{description}</p>}
      </div>
      {children}
    </>
  )
}

/** Rows that few users need, collapsed at first. */
export function FoldedSettings({ title, children }: Omit<SettingsGroupProps, 'description'>) {
  return (
    <Disclosure label={title} className="py-2">
      <div className="divide-y divide-border">{children}</div>
    </Disclosure>
  )
}
