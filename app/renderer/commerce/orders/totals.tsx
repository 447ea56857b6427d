import type { ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'
import { TONE_TEXT_CLASSES } from '@/foundation/ui/tone'

/** A list of amounts. Its children are `TotalRow`s. */
export function Totals({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section aria-label={title} className="flex flex-col gap-2 rounded-lg border border-border bg-background p-4">
      <h3 className="font-semibold text-sm">{title}</h3>
      <dl className="flex flex-col gap-1.5 text-sm">{children}</dl>
    </section>
  )
}

interface TotalRowProps {
  label: string
  /** The total of the rows above. */
  isSum?: boolean
  tone?: 'warning' | 'success'
  children: ReactNode
}

export function TotalRow({ label, isSum, tone, children }: TotalRowProps) {
  return (
    <div
      className={cn(
        'flex items-baseline justify-between gap-4',
        isSum && 'border-border border-t pt-2 font-semibold text-base',
        tone && `font-medium ${TONE_TEXT_CLASSES[tone]}`,
      )}
    >
      <dt className={cn(!isSum && !tone && 'text-muted-foreground')}>{label}</dt>
      <dd className="text-right tabular-nums">{children}</dd>
    </div>
  )
}
