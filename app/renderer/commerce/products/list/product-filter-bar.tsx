import { X } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { SearchInput } from '@/foundation/ui/search-input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import type { Product, ProductStatus } from '../product'
import { categoriesOf, PRODUCT_SORTS, type ProductFilters } from './filter-products'

interface ProductFilterBarProps {
  /** All loaded products, also those that are filtered out. */
  products: Product[]
  search: string
  onSearch: (search: string) => void
  status: ProductStatus | ''
  onStatus: (status: ProductStatus | '') => void
  filters: ProductFilters
  onFilters: (changes: Partial<ProductFilters>) => void
  /** Undefined while there is nothing to reset. */
  onReset?: () => void
}

export function ProductFilterBar(props: ProductFilterBarProps) {
  const { products, search, onSearch, status, onStatus, filters, onFilters, onReset } = props
  const { t } = useTexts('product-catalog')
  const { category, availability, readiness, sort } = filters
  // The selected category stays in the menu even if no product has it any more.
  const categories = [...new Set([...categoriesOf(products), category])].filter((one) => one !== '')
  return (
    <FilterBar
      activeFilters={[category, status, availability, readiness].filter((one) => one !== '').length}
      search={
        <SearchInput value={search} onChange={onSearch} delay={0} placeholder={t('table.search')} className="sm:w-80" />
      }
    >
      <FilterSelect
        label={t('table.category')}
        allLabel={t('table.allCategories')}
        value={category}
        onChange={(next) => onFilters({ category: next })}
        choices={categories}
      />
      <FilterSelect
        label={t('table.status')}
        allLabel={t('table.allStatuses')}
        value={status}
        onChange={onStatus}
        choices={(['active', 'draft', 'inactive'] as const).map((value) => ({ value, label: t(`status.${value}`) }))}
      />
      <FilterSelect
        label={t('table.availability')}
        allLabel={t('table.allAvailabilities')}
        value={availability}
        onChange={(next) => onFilters({ availability: next })}
        choices={(['in_stock', 'low_stock', 'out_of_stock', 'preorder'] as const).map((value) => ({
          value,
          label: t(`availability.${value}`),
        }))}
      />
      <FilterSelect
        label={t('table.readiness')}
        allLabel={t('table.allReadiness')}
        value={readiness}
        onChange={(next) => onFilters({ readiness: next })}
        choices={[
          { value: 'ready', label: t('table.ready') },
          { value: 'issues', label: t('table.needsAttention') },
        ]}
      />
      <Select value={sort} onValueChange={(next) => onFilters({ sort: next })}>
        <SelectTrigger className="w-fit max-w-full" aria-label={t('table.sortBy')}>
          <span className="flex min-w-0 gap-1.5">
            <span className="text-muted-foreground">{t('table.sortBy')}:</span>
            <SelectValue />
          </span>
        </SelectTrigger>
        <SelectContent>
          {PRODUCT_SORTS.map((one) => (
            <SelectItem key={one} value={one}>
              {t(`table.sort.${one}`)}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      {onReset && (
        <Button type="button" variant="ghost" onClick={onReset}>
          <X />
          {t('table.resetFilters')}
        </Button>
      )}
    </FilterBar>
  )
}
