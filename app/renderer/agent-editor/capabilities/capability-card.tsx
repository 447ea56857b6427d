import type { LucideIcon } from 'lucide-react'

interface CapabilityCardProps {
  icon: LucideIcon
  title: string
  description: string
}

export function CapabilityCard({ icon: Icon, title, description }: CapabilityCardProps) {
  return (
    <section className="flex gap-3 rounded-lg border border-border bg-surface p-4">
      <span className="flex size-8 shrink-0 items-center justify-center rounded-md bg-brand-muted text-brand">
        <Icon aria-hidden className="size-4" />
      </span>
      <div className="min-w-0">
        <h4 className="font-medium text-base">{title}</h4>
        <p className="text-muted-foreground text-sm">{description}</p>
      </div>
    </section>
  )
}

interface OverviewHeadingProps {
  icon: LucideIcon
  title: string
  description: string
}

export function OverviewHeading({ icon: Icon, title, description }: OverviewHeadingProps) {
  return (
    <div>
      <h3 className="flex items-center gap-2 font-semibold text-base">
        <Icon aria-hidden className="size-4 text-brand" />
        {title}
      </h3>
      <p className="text-muted-foreground text-sm">{description}</p>
    </div>
  )
}
