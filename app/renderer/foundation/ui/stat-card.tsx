import type { ComponentType, ReactNode } from 'react'
import { Link } from 'react-router'
import { cn } from './cn'
import { Count } from './count'
import { Skeleton } from './skeleton'

interface StatCardProps {
  /** An icon component: `icon={Inbox}`. */
  icon?: ComponentType<{ className?: string }>
  label: string
  value: ReactNode
  /** Shown below the value. */
  sub?: ReactNode
  loading?: boolean
  /** The path to open: makes the whole card a link. */
  to?: string
  ariaLabel?: string
  /** A tooltip for the value. */
  hint?: string
  /** A small button next to the label that changes the value. Not for cards with `to`. */
  action?: ReactNode
}

/** A single number with its label. */
export function StatCard({ icon: Icon, label, value, sub, loading, to, ariaLabel, hint, action }: StatCardProps) {
  const classes = 'flex min-w-0 flex-col gap-1 rounded-lg border border-border bg-surface px-4 py-3.5'
  const content = (
    <>
      <span className="flex items-center gap-1.5 text-muted-foreground text-sm">
        {Icon && <Icon aria-hidden className="size-4 shrink-0" />}
        <span className="min-w-0">{label}</span>
        {action && <span className="-my-1 ml-auto shrink-0">{action}</span>}
      </span>
      {loading ? (
        <Skeleton className="my-1 h-6 w-20" />
      ) : (
        <span className="wrap-anywhere font-semibold text-xl tabular-nums" title={hint}>
          {typeof value === 'number' ? <Count value={value} /> : value}
        </span>
      )}
      {sub && <span className="min-h-4 text-muted-foreground text-xs tabular-nums">{sub}</span>}
    </>
  )
  if (!to) return <div className={classes}>{content}</div>
  return (
    <Link to={to} aria-label={ariaLabel} className={cn(classes, 'transition-colors hover:border-border-strong')}>
      {content}
    </Link>
  )
}

/** A grid for five `StatCard`s without gaps at any width. */
export function FiveStatCards({ children }: { children: ReactNode }) {
  return (
    <div className="grid grid-cols-2 gap-3 md:max-xl:grid-cols-6 xl:grid-cols-5 max-md:*:last:col-span-2 md:max-xl:*:col-span-2 md:max-xl:*:nth-[n+4]:col-span-3">
      {children}
    </div>
  )
}
