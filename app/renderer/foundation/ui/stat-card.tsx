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
  /** Under the value. */
  sub?: ReactNode
  loading?: boolean
  /** Makes the whole card a link there. */
  to?: string
  ariaLabel?: string
  /** Says more about the value when one points at it. */
  hint?: string
  /** What changes the value, as a small button beside its name; not for a card that is a link. */
  action?: ReactNode
}

/** One figure with its name. */
export function StatCard({ icon: Icon, label, value, sub, loading, to, ariaLabel, hint, action }: StatCardProps) {
  const look = 'flex min-w-0 flex-col gap-1 rounded-lg border border-border bg-surface px-4 py-3.5'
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
  if (!to) return <div className={look}>{content}</div>
  return (
    <Link to={to} aria-label={ariaLabel} className={cn(look, 'transition-colors hover:border-border-strong')}>
      {content}
    </Link>
  )
}

/** Five of them, which fill their lines at every width. */
export function FiveStatCards({ children }: { children: ReactNode }) {
  return (
    <div className="grid grid-cols-2 gap-3 md:max-xl:grid-cols-6 xl:grid-cols-5 max-md:*:last:col-span-2 md:max-xl:*:col-span-2 md:max-xl:*:nth-[n+4]:col-span-3">
      {children}
    </div>
  )
}
