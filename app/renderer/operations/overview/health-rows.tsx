import type { ReactNode } from 'react'
import { cn } from '@/foundation/ui/cn'
import { Skeleton } from '@/foundation/ui/skeleton'
import { ArrowLink } from './panel'

/** Shown while data is loading or after it failed to load. "None" would be wrong then. */
export function Unknown({ loading }: { loading: boolean }) {
  return <div className="p-4 text-muted-foreground text-sm">{loading ? <Skeleton className="h-16" /> : '—'}</div>
}

export function Nothing({ text, link }: { text: string; link: { label: string; to: string } }) {
  return (
    <div className="flex flex-col items-center gap-1.5 px-4 py-6 text-center text-muted-foreground text-sm">
      {text}
      <ArrowLink {...link} />
    </div>
  )
}

export function Rows({ summary, children }: { summary: string; children: ReactNode }) {
  return (
    <div className="px-4 py-3">
      <p className="mb-2 text-muted-foreground text-xs tabular-nums">{summary}</p>
      <ul className="flex flex-col gap-2">{children}</ul>
    </div>
  )
}

interface RowProps {
  name: string
  label: string
  dotClass: string
  children?: ReactNode
}

export function Row({ name, label, dotClass, children }: RowProps) {
  return (
    <li className="flex items-center gap-2 text-sm">
      {children}
      <span className="min-w-0 flex-1 truncate">{name}</span>
      <span aria-hidden className={cn('size-1.5 shrink-0 rounded-full', dotClass)} />
      <span className="text-muted-foreground text-xs">{label}</span>
    </li>
  )
}
