import { cn } from '@/foundation/ui/cn'
import { Skeleton } from '@/foundation/ui/skeleton'

/** The width of each name, and its depth in the tree. */
const ROWS = [
  ['w-16', 0],
  ['w-24', 1],
  ['w-20', 1],
  ['w-14', 0],
  ['w-28', 1],
  ['w-20', 1],
  ['w-24', 1],
  ['w-28', 0],
  ['w-20', 0],
] as const

/** The placeholder for a `FileBrowser` while its files are loading. */
export function FileBrowserSkeleton({ className }: { className?: string }) {
  return (
    <div aria-hidden className={cn('flex overflow-hidden rounded-lg border border-border bg-surface', className)}>
      <div className="w-full border-border bg-background py-1 sm:w-55 sm:border-r">
        {ROWS.map(([width, depth], index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows are always the same
          <div key={index} className="flex h-8 items-center gap-2 px-3" style={{ paddingLeft: 12 + depth * 16 }}>
            <Skeleton className="size-4" />
            <Skeleton className={cn('h-3', width)} />
          </div>
        ))}
      </div>
    </div>
  )
}
