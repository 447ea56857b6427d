import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'

interface ActivityCardProps {
  icon: LucideIcon
  iconClassName?: string
  title: string
  /** Shown at the right: a count or a status. */
  badge: ReactNode
  children: ReactNode
}

/** A card for several actions of an agent, with one row each. */
export function ActivityCard({ icon: Icon, iconClassName, title, badge, children }: ActivityCardProps) {
  return (
    <section aria-label={title} className="overflow-hidden rounded-lg border border-border bg-surface">
      <header className="flex min-h-10 items-center gap-2 px-3 py-1.5">
        <Icon aria-hidden className={cn('size-4 shrink-0 text-muted-foreground', iconClassName)} />
        <h3 className="min-w-0 flex-1 truncate font-medium text-sm">{title}</h3>
        {badge}
      </header>
      <div className="divide-y divide-border border-border border-t">{children}</div>
    </section>
  )
}
