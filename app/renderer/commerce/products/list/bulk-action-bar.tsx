import { PackageCheck, PackageX, Trash2, WandSparkles, X } from 'lucide-react'
import { type Dispatch, type SetStateAction, useState } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'
import { BulkResult } from '../bulk-result'
import type { BulkOperationResult, BulkUpdatePatch, ProductMutations } from '../use-product-mutations'
import { BulkUpdateDialog } from './bulk-update-dialog'

interface BulkActionBarProps extends Pick<ProductMutations, 'bulkProducts'> {
  selectedIds: string[]
  onSelect: Dispatch<SetStateAction<string[]>>
  /** The result of the last operation, until it is dismissed. */
  result: BulkOperationResult | undefined
  onResult: (result: BulkOperationResult | undefined) => void
}

/** The actions for all selected products, and the result of the last one. */
export function BulkActionBar(props: BulkActionBarProps) {
  const { selectedIds, onSelect, result, onResult, bulkProducts } = props
  const { t } = useTexts('product-catalog')
  const { canManage, canWrite } = useRights()
  const [isUpdating, setUpdating] = useState(false)
  const count = selectedIds.length
  const isBusy = bulkProducts.isPending

  async function run(action: 'activate' | 'deactivate' | 'trash' | 'update', patch?: BulkUpdatePatch) {
    onResult(await bulkProducts.mutateAsync({ action, productIds: selectedIds, patch }))
    // Keeps products that were selected since then.
    onSelect((ids) => ids.filter((id) => !selectedIds.includes(id)))
  }
  // Errors are shown in a toast, and the selection stays.
  const start = (action: 'activate' | 'deactivate' | 'trash') => void run(action).catch(() => {})

  return (
    <>
      {result && <BulkResult result={result} of="bulk" onDismiss={() => onResult(undefined)} />}
      {count > 0 && (
        <div className="sticky bottom-0 z-20 mx-auto flex max-w-full shrink-0 flex-wrap items-center justify-center gap-2 rounded-lg max-md:flex-nowrap max-md:justify-start max-md:overflow-x-auto max-md:*:shrink-0 border border-border bg-raised px-3 py-2 shadow-lg max-xl:[&_button:not([aria-label])>svg]:hidden">
          <span role="status" className="flex items-center gap-2 pr-1 text-sm">
            <span
              aria-hidden
              className="flex h-6 min-w-6 items-center justify-center rounded-full bg-primary px-1.5 font-medium text-primary-foreground text-xs tabular-nums"
            >
              {count}
            </span>
            <span className="max-md:sr-only">{t('bulk.selected', { count })}</span>
          </span>
          {canManage && (
            <>
              <Button type="button" variant="outline" disabled={isBusy} onClick={() => start('activate')}>
                <PackageCheck />
                {t('bulk.activate')}
              </Button>
              <Button type="button" variant="outline" disabled={isBusy} onClick={() => start('deactivate')}>
                <PackageX />
                {t('bulk.deactivate')}
              </Button>
            </>
          )}
          {canWrite && (
            <Button type="button" variant="outline" disabled={isBusy} onClick={() => setUpdating(true)}>
              <WandSparkles />
              {t('bulk.quickUpdate')}
            </Button>
          )}
          {canManage && (
            <Button type="button" variant="destructive-outline" disabled={isBusy} onClick={() => start('trash')}>
              <Trash2 />
              {t('bulk.trash')}
            </Button>
          )}
          <IconButton label={t('bulk.deselectAll')} onClick={() => onSelect([])} className="max-md:order-first">
            <X />
          </IconButton>
        </div>
      )}
      <BulkUpdateDialog
        open={isUpdating}
        onOpenChange={setUpdating}
        count={count}
        onUpdate={(patch) => run('update', patch)}
      />
    </>
  )
}
