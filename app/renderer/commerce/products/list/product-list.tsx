import { Package, Plus } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useAnnounced } from '@/foundation/ui/use-announced'
import type { ProductStatus } from '../product'
import type { ProductMutations } from '../use-product-mutations'
import { MAX_LISTED_PRODUCTS, type useProducts } from '../use-products'
import { filterProducts, NO_FILTERS } from './filter-products'
import { ProductFilterBar } from './product-filter-bar'
import { ProductTable } from './product-table'

interface ProductListProps {
  query: ReturnType<typeof useProducts>
  search: string
  onSearch: (search: string) => void
  status: ProductStatus | ''
  onStatus: (status: ProductStatus | '') => void
  /** The product that is open in the editor. */
  openId: string | undefined
  selectedIds: string[]
  onSelect: (ids: string[]) => void
  mutations: ProductMutations
  onCreate: () => void
}

export function ProductList(props: ProductListProps) {
  const { query, search, onSearch, status, onStatus, openId, selectedIds, onSelect, mutations, onCreate } = props
  const { t } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const [filters, setFilters] = useState(NO_FILTERS)
  const products = query.data?.products ?? []
  const filtered = filterProducts(products, filters)
  // The filters respond at once. The rows are rendered with a lower priority.
  const rows = useDeferredValue(filtered)
  const isFiltered = search !== '' || status !== '' || JSON.stringify(filters) !== JSON.stringify(NO_FILTERS)
  const count =
    query.data && t('table.showingCount', { shown: filtered.length, total: products.length, count: products.length })
  useAnnounced(
    query.isPlaceholderData ? undefined : filtered.length > 0 ? count : '',
    JSON.stringify([search, status, filters]),
  )

  function reset() {
    onSearch('')
    onStatus('')
    setFilters(NO_FILTERS)
  }

  /** Products that were selected under another search stay selected. */
  function selectAll(isSelected: boolean) {
    const loaded = products.map(({ id }) => id)
    const others = selectedIds.filter((id) => !loaded.includes(id))
    onSelect(isSelected ? [...others, ...loaded] : others)
  }

  return (
    <div className="flex min-h-96 flex-1 flex-col gap-3 max-md:flex-none">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-3 max-sm:flex-col max-sm:items-stretch">
        <ProductFilterBar
          products={products}
          search={search}
          onSearch={onSearch}
          status={status}
          onStatus={onStatus}
          filters={filters}
          onFilters={(changes) => setFilters({ ...filters, ...changes })}
          onReset={isFiltered ? reset : undefined}
        />
        {/* A heading, so that screen reader users can skip the filters. */}
        {count && (
          <h2 className="flex flex-wrap gap-x-4 text-muted-foreground text-sm tabular-nums">
            {count}
            {products.length >= MAX_LISTED_PRODUCTS && (
              <span>{t('table.onlyFirst', { count: MAX_LISTED_PRODUCTS })}</span>
            )}
            {selectedIds.length > 0 && <span>{t('bulk.selected', { count: selectedIds.length })}</span>}
          </h2>
        )}
      </div>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        errorTitle={t('states.error')}
        isEmpty={() => filtered.length === 0}
        empty={
          <EmptyState
            icon={Package}
            title={t(isFiltered ? 'states.filteredEmpty' : 'states.empty')}
            description={t('states.emptyDescription')}
            onClear={isFiltered && reset}
            action={
              canWrite &&
              !isFiltered && (
                <Button type="button" onClick={onCreate}>
                  <Plus />
                  {t('actions.new')}
                </Button>
              )
            }
          />
        }
      >
        {() => (
          <ProductTable
            rows={rows}
            openId={openId}
            selectedIds={selectedIds}
            onSelect={onSelect}
            // While another search is loading, the list still shows the previous products.
            onSelectAll={query.isPlaceholderData ? undefined : selectAll}
            onCategory={(category) => setFilters((current) => ({ ...current, category }))}
            mutations={mutations}
          />
        )}
      </DataState>
    </div>
  )
}
