import { SlidersHorizontal } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from './badge'
import { Button } from './button'
import { cn } from './cn'

interface FilterBarProps {
  /** A `SearchInput`. */
  search?: ReactNode
  /** `FilterSelect`s and other controls that filter or sort the list. */
  children?: ReactNode
  /**
   * The number of active filters. Only pass it if the filters don't fit in one line: small screens then show them
   * behind a button.
   */
  activeFilters?: number
}

/** The search and the filters above a list. On phones the filters are in a single line that scrolls sideways. */
export function FilterBar({ search, children, activeFilters }: FilterBarProps) {
  const { t } = useTexts('common')
  const [isOpen, setOpen] = useState(false)
  const isCollapsible = activeFilters !== undefined
  return (
    <div className="flex flex-wrap items-center gap-2 max-sm:w-full">
      {isCollapsible ? (
        <div className="flex min-w-0 gap-2 max-sm:w-full">
          {search}
          <Button
            type="button"
            variant="outline"
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
            className="xl:hidden"
          >
            <SlidersHorizontal />
            <span className="max-sm:sr-only">{t('filters')}</span>
            {activeFilters > 0 && <Badge>{activeFilters}</Badge>}
          </Button>
        </div>
      ) : (
        search
      )}
      {children && (
        <div
          className={cn(
            'flex flex-wrap items-center gap-2',
            isCollapsible
              ? ['max-xl:basis-full', !isOpen && 'max-xl:hidden']
              : 'max-sm:-mx-4 max-sm:w-[calc(100%+2rem)] max-sm:flex-nowrap max-sm:overflow-x-auto max-sm:px-4 max-sm:py-0.5 max-sm:[scrollbar-width:none] max-sm:*:shrink-0',
          )}
        >
          {children}
        </div>
      )}
    </div>
  )
}
