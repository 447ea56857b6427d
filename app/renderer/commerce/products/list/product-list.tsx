import { Package, Plus } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { productPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Checkbox } from '@/foundation/ui/checkbox'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TableHead, TableRow } from '@/foundation/ui/table'
import { TooltipProvider } from '@/foundation/ui/tooltip'
import { VirtualTable } from '@/foundation/ui/virtual-table'
import type { ProductStatus } from '../product'
import { useCatalogRights } from '../use-catalog-rights'
import type { ProductMutations } from '../use-product-mutations'
import { MOST_LISTED, type useProducts } from '../use-products'
import { ProductFilterBar } from './product-filter-bar'
import { ProductListRow } from './product-list-row'
import { ALL_PRODUCTS, selectProducts } from './select-products'

interface ProductListProps {
  query: ReturnType<typeof useProducts>
  search: string
  onSearch: (search: string) => void
  status: ProductStatus | ''
  onStatus: (status: ProductStatus | '') => void
  /** The product that is open beside the list. */
  openId: string | undefined
  selectedIds: string[]
  onSelect: (ids: string[]) => void
  mutations: ProductMutations
  onCreate: () => void
}

/** In pixels, in the order of the headings below. */
const COLUMNS = [40, 60, 116, 196, 136, 108, 68, 176, 104, 104, 100, 132, 136]
const HEADINGS = [
  ...(['image', 'code', 'name', 'tags', 'category', 'unit', 'price'] as const),
  ...(['variants', 'availability', 'status', 'readiness', 'actions'] as const),
]

export function ProductList(props: ProductListProps) {
  const { query, search, onSearch, status, onStatus, openId, selectedIds, onSelect, mutations, onCreate } = props
  const { t } = useTexts('product-catalog')
  const navigate = useNavigate()
  const { canWrite } = useCatalogRights()
  const [selection, setSelection] = useState(ALL_PRODUCTS)
  const products = query.data?.products ?? []
  const rows = selectProducts(products, selection)
  const isFiltered = search !== '' || status !== '' || JSON.stringify(selection) !== JSON.stringify(ALL_PRODUCTS)

  function reset() {
    onSearch('')
    onStatus('')
    setSelection(ALL_PRODUCTS)
  }

  const selectedRows = rows.filter(({ id }) => selectedIds.includes(id)).length
  const header = (
    <TableRow>
      <TableHead>
        <Checkbox
          className="flex"
          aria-label={t('table.selectAll')}
          checked={rows.length > 0 && selectedRows === rows.length}
          indeterminate={selectedRows > 0 && selectedRows < rows.length}
          onCheckedChange={(checked) => onSelect(checked ? products.map(({ id }) => id) : [])}
        />
      </TableHead>
      {HEADINGS.map((heading) => (
        <TableHead key={heading} className="last:sticky last:right-0 last:bg-background">
          {t(`table.${heading}`)}
        </TableHead>
      ))}
    </TableRow>
  )

  return (
    <div className="flex min-h-96 flex-1 flex-col gap-3">
      <ProductFilterBar
        products={products}
        {...{ search, onSearch, status, onStatus, selection }}
        onSelection={(changes) => setSelection({ ...selection, ...changes })}
        onReset={isFiltered ? reset : undefined}
      />
      <p role="status" className="flex flex-wrap gap-x-4 text-muted-foreground text-sm tabular-nums">
        {query.data && t('table.showingCount', { count: rows.length, total: products.length })}
        {products.length >= MOST_LISTED && <span>{t('table.onlyFirst', { count: MOST_LISTED })}</span>}
        {selectedIds.length > 0 && <span>{t('bulk.selected', { count: selectedIds.length })}</span>}
      </p>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        failed={t('states.error')}
        isEmpty={() => rows.length === 0}
        empty={
          <EmptyState
            icon={Package}
            title={t(isFiltered ? 'states.filteredEmpty' : 'states.empty')}
            description={t('states.emptyDescription')}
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
          <TooltipProvider delayDuration={200}>
            <VirtualTable
              items={rows}
              keyOf={({ id }) => id}
              rowHeight={53}
              columns={COLUMNS}
              header={header}
              className="min-h-0"
            >
              {(product, row) => (
                <ProductListRow
                  key={product.id}
                  row={row}
                  product={product}
                  isOpen={product.id === openId}
                  isSelected={selectedIds.includes(product.id)}
                  onSelect={(isSelected) =>
                    onSelect(
                      isSelected ? [...selectedIds, product.id] : selectedIds.filter((one) => one !== product.id),
                    )
                  }
                  onOpen={() => navigate(productPath(product.id))}
                  onCategory={(category) => setSelection({ ...selection, category })}
                  mutations={mutations}
                />
              )}
            </VirtualTable>
          </TooltipProvider>
        )}
      </DataState>
    </div>
  )
}
