import { range, Skeleton } from './skeleton'

/** The skeleton of a record's page: header, tabs and the content of the first tab. */
export function DetailSkeleton({ tabs = 4 }: { tabs?: number }) {
  return (
    <div aria-hidden className="flex min-w-0 flex-col gap-5">
      <div className="flex items-center gap-3">
        <Skeleton className="ml-8 size-10 rounded-lg" />
        <div className="flex flex-col gap-2">
          <Skeleton className="h-4 w-48" />
          <Skeleton className="h-3 w-32" />
        </div>
      </div>
      <div className="flex h-9 items-center gap-6 border-border border-b px-2.5">
        {range(tabs).map((index) => (
          <Skeleton key={index} className="h-3 w-16" />
        ))}
      </div>
      <Skeleton className="h-40 rounded-lg" />
    </div>
  )
}
