import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

interface PanelCardProps {
  icon?: LucideIcon
  title: string
  /** Shown to the right of the title. */
  action?: ReactNode
  children: ReactNode
}

/** A card of the customer panel. */
export function PanelCard({ icon: Icon, title, action, children }: PanelCardProps) {
  return (
    <section className="flex flex-col gap-2.5 rounded-lg border border-border bg-surface p-3">
      <div className="flex min-h-6 items-center gap-2">
        {Icon && <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />}
        <h3 title={title} className="min-w-0 flex-1 truncate font-semibold text-sm">
          {title}
        </h3>
        {action}
      </div>
      {children}
    </section>
  )
}
