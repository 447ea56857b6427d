import { Check, type LucideIcon, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from './cn'

interface ChoiceCardProps {
  icon?: LucideIcon
  title: string
  description: string
  /** Shown next to the title. */
  badge?: ReactNode
  warning?: string
  chosen: boolean
  onChoose: () => void
}

/** A selectable card for a choice between a few options that each need a sentence of explanation. */
export function ChoiceCard({ icon: Icon, title, description, badge, warning, chosen, onChoose }: ChoiceCardProps) {
  return (
    <button
      type="button"
      aria-pressed={chosen}
      onClick={onChoose}
      className={cn(
        'flex min-w-0 flex-col gap-1 rounded-lg border border-border bg-surface p-3 text-left transition-colors hover:border-border-strong hover:bg-muted',
        'aria-pressed:border-primary aria-pressed:bg-brand-muted aria-pressed:ring-1 aria-pressed:ring-primary',
      )}
    >
      <span className="flex items-center gap-2 font-medium text-sm">
        {Icon && (
          <Icon aria-hidden className={cn('size-4 shrink-0', chosen ? 'text-brand' : 'text-muted-foreground')} />
        )}
        <span className="min-w-0 flex-1">{title}</span>
        {badge}
        {chosen && !Icon && <Check aria-hidden className="size-4 shrink-0 text-brand" />}
      </span>
      <span className="text-muted-foreground text-xs">{description}</span>
      {warning && (
        <span className="flex gap-1 text-warning text-xs">
          <TriangleAlert aria-hidden className="mt-0.5 size-3 shrink-0" />
          {warning}
        </span>
      )}
    </button>
  )
}
