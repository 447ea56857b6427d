import type { ReactNode } from 'react'
import { cn } from './cn'

interface ConfigGroupHeaderProps {
  title: ReactNode
  description?: ReactNode
  className?: string
}

export function ConfigGroupHeader({ title, description, className }: ConfigGroupHeaderProps) {
  return (
    <div className={cn('flex flex-col gap-0.5', className)}>
      <h3 className="font-semibold text-xs uppercase tracking-wider">{title}</h3>
      {description && <p className="text-muted-foreground text-sm">{description}</p>}
    </div>
  )
}
