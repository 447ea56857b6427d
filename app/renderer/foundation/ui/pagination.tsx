import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useRef } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { formatNumber } from '../format/numbers'
import { Button } from './button'
import { cn } from './cn'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from './select'
import { useAnnounced } from './use-announced'

interface PaginationProps {
  page: number
  pageSize: number
  total: number
  totalPages: number
  onPageChange: (page: number) => void
  /** Omit it if the page size is fixed. */
  onPageSizeChange?: (pageSize: number) => void
  pageSizes?: number[]
  /** Replaces the total and the page number. */
  range?: string
  /** Renders nothing, but still announces the number of results when a filter changes. */
  hidden?: boolean
  /** The page can't be changed at the moment. */
  disabled?: boolean
  className?: string
}

const PAGE_SIZES = [20, 50, 100, 200]

/** The total and the page buttons below a list. The props come from `usePagination` or `usePaginatedQuery`. */
export function Pagination({
  pageSizes = PAGE_SIZES,
  range,
  hidden,
  disabled,
  className,
  ...pagination
}: PaginationProps) {
  const { t, language } = useTexts('common')
  const { page, pageSize, total, totalPages, onPageChange, onPageSizeChange } = pagination
  const bar = useRef<HTMLDivElement>(null)
  useAnnounced(total > 0 && !range ? t('found', { count: total }) : undefined, String(total))
  if (total === 0 || hidden) return null

  function turnTo(next: number) {
    onPageChange(next)
    // If the beginning of the list is out of view, scrolls back to it.
    let list = (bar.current?.closest('[data-dialog-footer]') ?? bar.current)?.previousElementSibling
    // The wrapper of a `DataState` has `display: contents`, and therefore no position to scroll to.
    while (list?.getClientRects().length === 0) list = list.firstElementChild
    if (list && list.getBoundingClientRect().top < 0) list.scrollIntoView({ block: 'start' })
  }

  return (
    <div
      ref={bar}
      className={cn(
        'flex flex-wrap items-center justify-between gap-x-6 gap-y-2 text-muted-foreground text-sm tabular-nums',
        className,
      )}
    >
      <span aria-live={range ? 'polite' : undefined}>
        {range ?? `${formatNumber(total, language)} ${t('items', { count: total })}`}
      </span>
      <div className="flex flex-wrap items-center gap-x-5 gap-y-2">
        {onPageSizeChange && (
          <div className="flex items-center gap-2">
            <span>{t('rows')}</span>
            <Select value={String(pageSize)} onValueChange={(size) => onPageSizeChange(Number(size))}>
              <SelectTrigger size="sm" className="w-auto text-foreground" aria-label={t('rows')}>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {pageSizes.map((size) => (
                  <SelectItem key={size} value={String(size)}>
                    {size}
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          </div>
        )}
        {!range && <span aria-live="polite">{t('pageOf', { page, totalPages })}</span>}
        <div className="flex gap-1">
          <Button
            type="button"
            variant="outline"
            size="icon"
            className="size-control-sm"
            disabled={disabled || page <= 1}
            onClick={() => turnTo(page - 1)}
            aria-label={t('previousPage')}
          >
            <ChevronLeft />
          </Button>
          <Button
            type="button"
            variant="outline"
            size="icon"
            className="size-control-sm"
            disabled={disabled || page >= totalPages}
            onClick={() => turnTo(page + 1)}
            aria-label={t('nextPage')}
          >
            <ChevronRight />
          </Button>
        </div>
      </div>
    </div>
  )
}
