import type { ReactNode } from 'react'

interface ConfigGroupHeaderProps {
  title: ReactNode
  description?: ReactNode
}

export function ConfigGroupHeader({ title, description }: ConfigGroupHeaderProps) {
  return (
    <div className="flex flex-col gap-0.5">
      <h3 className="font-semibold text-xs uppercase tracking-wider">{title}</h3>
      {description && <p className="text-muted-foreground text-sm">{description}</p>}
    </div>
  )
}
