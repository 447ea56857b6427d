import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Checkbox } from '@/foundation/ui/checkbox'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RowList } from '@/foundation/ui/row-list'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Spinner } from '@/foundation/ui/spinner'
import { BulkResult } from '../bulk-result'
import type { Product } from '../product'
import type { BulkOperationResult, ProductMutations } from '../use-product-mutations'
import { MAX_LISTED_TRASH, useProductTrash } from '../use-products'
import { PurgePanel } from './purge-panel'
import { TrashRow } from './trash-row'

interface ProductTrashViewProps {
  mutations: ProductMutations
  /** The id of the latest permanent deletion, or empty. */
  purgeId: string
  onPurge: (operationId: string) => void
}

/** Products that can be restored or deleted for good. */
export function ProductTrashView({ mutations, purgeId, onPurge }: ProductTrashViewProps) {
  const { t } = useTexts('product-catalog')
  const query = useProductTrash()
  const products = query.data?.products ?? []
  const [selectedIds, setSelectedIds] = useState<string[]>([])
  const [result, setResult] = useState<BulkOperationResult>()
  const selected = products.filter(({ id }) => selectedIds.includes(id))

  return (
    <section className="flex flex-col gap-3">
      <div className="flex min-h-control flex-wrap items-center justify-between gap-2">
        <h2 className="font-semibold text-base">{t('trash.title')}</h2>
        {products.length > 0 && (
          // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox is a button inside the label
          <label className="flex items-center gap-2 text-sm">
            <Checkbox
              checked={selected.length === products.length}
              indeterminate={selectedIds.length > 0 && selected.length < products.length}
              onCheckedChange={(checked) => setSelectedIds(checked ? products.map(({ id }) => id) : [])}
            />
            {t('trash.selectAll')}
          </label>
        )}
      </div>
      {result && <BulkResult result={result} of="trash" onDismiss={() => setResult(undefined)} />}
      {selectedIds.length > 0 && (
        <SelectionBar
          count={selectedIds.length}
          products={selected}
          mutations={mutations}
          onDone={(done) => {
            setResult(done)
            setSelectedIds([])
          }}
          onClear={() => setSelectedIds([])}
        />
      )}
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={4} />}
        errorTitle={t('states.error')}
        isEmpty={() => products.length === 0}
        empty={<EmptyState icon={Trash2} title={t('trash.empty')} description={t('trash.emptyDescription')} />}
      >
        {() => (
          <RowList>
            {products.map((product) => (
              <TrashRow
                key={product.id}
                product={product}
                isSelected={selectedIds.includes(product.id)}
                onSelect={(isSelected) =>
                  setSelectedIds(
                    isSelected ? [...selectedIds, product.id] : selectedIds.filter((one) => one !== product.id),
                  )
                }
                mutations={mutations}
                onPurge={onPurge}
              />
            ))}
          </RowList>
        )}
      </DataState>
      {products.length >= MAX_LISTED_TRASH && (
        <p className="text-muted-foreground text-sm">{t('trash.onlyFirst', { count: MAX_LISTED_TRASH })}</p>
      )}
      <PurgePanel
        operationId={purgeId}
        onDismiss={() => {
          onPurge('')
          void query.refetch()
        }}
      />
    </section>
  )
}

interface SelectionBarProps {
  count: number
  /** The selected products that are still in the trash. */
  products: Product[]
  mutations: ProductMutations
  onDone: (result: BulkOperationResult) => void
  onClear: () => void
}

function SelectionBar({ count, products, mutations, onDone, onClear }: SelectionBarProps) {
  const { t } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const { restoreProduct, purgeProduct, bulkRestore, bulkPurge } = mutations
  const [isAsking, setAsking] = useState(false)
  return (
    <div className="flex flex-wrap items-center gap-2 rounded-lg border border-border bg-surface px-3 py-2">
      <span role="status" className="mr-auto text-sm tabular-nums">
        {t('trash.selectedCount', { count })}
      </span>
      <Button
        type="button"
        variant="outline"
        disabled={restoreProduct.isPending || bulkRestore.isPending}
        onClick={() => setAsking(true)}
      >
        {bulkRestore.isPending && <Spinner />}
        {t('trash.bulkRestore')}
      </Button>
      {canWrite && (
        <Button
          type="button"
          variant="destructive-outline"
          disabled={purgeProduct.isPending || products.length === 0}
          loading={bulkPurge.isPending}
          // Errors are shown in a toast, and the selection stays.
          onClick={() => void bulkPurge.mutateAsync(products).then(onDone, () => {})}
        >
          {t('trash.bulkPurge')}
        </Button>
      )}
      <Button type="button" variant="ghost" onClick={onClear}>
        {t('trash.deselectAll')}
      </Button>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        title={t('trash.bulkRestoreTitle', { count: products.length })}
        description={t('trash.bulkRestoreDescription')}
        confirmLabel={t('trash.bulkRestore')}
        onConfirm={async () => products.length > 0 && onDone(await bulkRestore.mutateAsync(products))}
      />
    </div>
  )
}
