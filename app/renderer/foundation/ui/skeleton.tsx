import { type ComponentProps, useLayoutEffect } from 'react'
import { cn } from './cn'

/** A pulsing block. The caller sets its size. */
export function Skeleton({ className, ...props }: ComponentProps<'div'>) {
  return <div aria-hidden className={cn('animate-pulse rounded-md bg-hover', className)} {...props} />
}

export function TableSkeleton({ rows = 5 }: { rows?: number }) {
  return (
    <div aria-hidden className="overflow-hidden rounded-lg border border-border bg-surface">
      <div className="flex h-8 items-center border-border border-b bg-background px-3">
        <Skeleton className="h-2.5 w-32" />
      </div>
      {range(rows).map((index) => (
        <div key={index} className="flex h-10 items-center gap-6 border-border border-b px-3 last:border-b-0">
          <Skeleton className="h-3 w-1/4" />
          <Skeleton className="h-3 w-2/5" />
          <Skeleton className="ml-auto h-3 w-16" />
        </div>
      ))}
    </div>
  )
}

export function FormSkeleton({ fields = 5 }: { fields?: number }) {
  return (
    <div aria-hidden className="flex flex-col gap-4">
      {range(fields).map((index) => (
        <div key={index} className="flex flex-col gap-2">
          <Skeleton className="h-3 w-28" />
          <Skeleton className="h-control" />
        </div>
      ))}
    </div>
  )
}

export function RowListSkeleton({ rows = 5 }: { rows?: number }) {
  return (
    <div aria-hidden className="divide-y divide-border rounded-lg border border-border bg-surface">
      {range(rows).map((index) => (
        <div key={index} className="flex h-14 items-center gap-3 px-3">
          <Skeleton className="size-5" />
          <div className="flex flex-1 flex-col gap-2">
            <Skeleton className="h-3 w-2/5" />
            <Skeleton className="h-2.5 w-1/4" />
          </div>
          <Skeleton className="h-3 w-16" />
        </div>
      ))}
    </div>
  )
}

export function CardSkeleton({ className }: { className?: string }) {
  return (
    <div aria-hidden className={cn('flex flex-col gap-3 rounded-lg border border-border bg-surface p-4', className)}>
      <div className="flex items-center gap-3">
        <Skeleton className="size-8" />
        <Skeleton className="h-3.5 w-2/5" />
      </div>
      <Skeleton className="h-3 w-full" />
      <Skeleton className="h-3 w-3/5" />
    </div>
  )
}

/** The skeleton of a whole page: heading and table. */
export function PageSkeleton({ className }: { className?: string }) {
  useLayoutEffect(() => {
    const since = performance.now()
    return () => {
      // In some places the skeleton only becomes visible after 250 ms (see `appear-late`).
      wasJustVisible = performance.now() - since > 250
      queueMicrotask(() => {
        wasJustVisible = false
      })
    }
  }, [])
  return (
    <div aria-hidden className={cn('flex flex-col gap-5', className)}>
      <div className="flex flex-col gap-2">
        <Skeleton className="h-5 w-44" />
        <Skeleton className="h-3 w-72 max-w-full" />
      </div>
      <TableSkeleton />
    </div>
  )
}

let wasJustVisible = false

/** Whether a component replaces a `PageSkeleton` that was visible. Only valid in a layout effect. */
export const followsPageSkeleton = () => wasJustVisible

export function range(count: number) {
  return Array.from({ length: count }, (_, index) => index)
}
