import { SlidersHorizontal } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from './badge'
import { Button } from './button'
import { cn } from './cn'

interface FilterBarProps {
  /** A `SearchInput`. */
  search?: ReactNode
  /** `FilterSelect`s and what else narrows or orders the list. */
  children?: ReactNode
  /** For more filters than fit a line: how many of them narrow the list. On small screens a button opens them. */
  narrowing?: number
}

/** Stands above a list. On a phone the filters take one line, which scrolls sideways, and leave the room to the list. */
export function FilterBar({ search, children, narrowing }: FilterBarProps) {
  const { t } = useTexts('common')
  const [isOpen, setOpen] = useState(false)
  const folds = narrowing !== undefined
  return (
    <div className="flex flex-wrap items-center gap-2 max-sm:w-full">
      {folds ? (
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
            {narrowing > 0 && <Badge>{narrowing}</Badge>}
          </Button>
        </div>
      ) : (
        search
      )}
      {children && (
        <div
          className={cn(
            'flex flex-wrap items-center gap-2',
            folds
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
