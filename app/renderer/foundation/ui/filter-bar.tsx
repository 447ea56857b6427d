import type { ReactNode } from 'react'

interface FilterBarProps {
  /** A `SearchInput`. */
  search?: ReactNode
  /** `FilterSelect`s and what else narrows or orders the list. */
  children?: ReactNode
}

/** Stands above a list. On a phone the filters take one line, which scrolls sideways, and leave the room to the list. */
export function FilterBar({ search, children }: FilterBarProps) {
  return (
    <div className="flex flex-wrap items-center gap-2">
      {search}
      {children && (
        <div className="flex flex-wrap items-center gap-2 max-sm:-mx-4 max-sm:w-screen max-sm:flex-nowrap max-sm:overflow-x-auto max-sm:px-4 max-sm:py-0.5 max-sm:[scrollbar-width:none] max-sm:*:shrink-0">
          {children}
        </div>
      )}
    </div>
  )
}
