import { useNavigate } from 'react-router'
import { productPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Checkbox } from '@/foundation/ui/checkbox'
import { TableHead, TableRow } from '@/foundation/ui/table'
import { useDialog } from '@/foundation/ui/use-dialog'
import { VirtualTable } from '@/foundation/ui/virtual-table'
import type { Product } from '../product'
import type { ProductMutations } from '../use-product-mutations'
import { ProductListRow } from './product-list-row'
import { ProductMenu } from './product-menu'

interface ProductTableProps {
  /** The filtered products. */
  rows: Product[]
  /** The product that is open in the editor. */
  openId: string | undefined
  selectedIds: string[]
  onSelect: (ids: string[]) => void
  onSelectAll: ((isSelected: boolean) => void) | undefined
  onCategory: (category: string) => void
  mutations: ProductMutations
}

/** Widths in pixels: the checkbox, then the headings below. Together they fit a laptop's screen. */
const COLUMNS = [28, 48, 100, 126, 84, 88, 48, 120, 82, 96, 84, 92, 72]
const HEADINGS = [
  ...(['image', 'code', 'name', 'tags', 'category', 'unit', 'price'] as const),
  ...(['variants', 'availability', 'status', 'readiness', 'actions'] as const),
]

const ROW_HEIGHT = 53

export function ProductTable(props: ProductTableProps) {
  const { rows, openId, selectedIds, onSelect, onSelectAll, onCategory, mutations } = props
  const { t } = useTexts('product-catalog')
  const navigate = useNavigate()
  const menu = useDialog<{ product: Product; button: HTMLElement }>()
  // The product may have changed since the menu was opened.
  const menuProduct = rows.find(({ id }) => id === menu.subject?.product.id) ?? menu.subject?.product
  const selectedRows = rows.filter(({ id }) => selectedIds.includes(id)).length
  const header = (
    <TableRow className="[&>th]:px-1.5">
      <TableHead>
        <Checkbox
          className="flex data-disabled:opacity-100"
          aria-label={t('table.selectAll')}
          disabled={!onSelectAll}
          checked={rows.length > 0 && selectedRows === rows.length}
          indeterminate={selectedRows > 0 && selectedRows < rows.length}
          onCheckedChange={onSelectAll}
        />
      </TableHead>
      {HEADINGS.map((heading) => (
        <TableHead key={heading} actions={heading === 'actions'}>
          {t(`table.${heading}`)}
        </TableHead>
      ))}
    </TableRow>
  )
  return (
    <>
      <VirtualTable
        items={rows}
        getItemKey={({ id }) => id}
        rowHeight={ROW_HEIGHT}
        isFixed
        columns={COLUMNS}
        actions={2}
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
              onSelect(isSelected ? [...selectedIds, product.id] : selectedIds.filter((one) => one !== product.id))
            }
            onOpen={() => navigate(productPath(product.id))}
            onCategory={onCategory}
            onMenu={(button) => menu.open({ product, button })}
          />
        )}
      </VirtualTable>
      {menu.subject && menuProduct && (
        <ProductMenu {...menu.dialog} button={menu.subject.button} product={menuProduct} mutations={mutations} />
      )}
    </>
  )
}
