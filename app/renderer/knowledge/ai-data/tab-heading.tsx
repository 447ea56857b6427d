import type { ReactNode } from 'react'

interface TabHeadingProps {
  title: string
  description?: string
  actions?: ReactNode
}

export function TabHeading({ title, description, actions }: TabHeadingProps) {
  return (
    <header className="flex flex-wrap items-start justify-between gap-x-6 gap-y-2">
      <div className="min-w-0 flex-1 basis-64">
        <h3 className="font-semibold text-base">{title}</h3>
        {description && <p className="max-w-prose text-muted-foreground text-sm">{description}</p>}
      </div>
      {actions && <div className="flex flex-wrap items-center gap-2">{actions}</div>}
    </header>
  )
}
