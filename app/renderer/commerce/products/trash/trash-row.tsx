import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Checkbox } from '@/foundation/ui/checkbox'
import { ListRow } from '@/foundation/ui/row-list'
import type { Product } from '../product'
import type { ProductMutations } from '../use-product-mutations'

interface TrashRowProps {
  product: Product
  isSelected: boolean
  onSelect: (isSelected: boolean) => void
  mutations: ProductMutations
  onPurge: (operationId: string) => void
}

export function TrashRow({ product, isSelected, onSelect, mutations, onPurge }: TrashRowProps) {
  const { t, tOr } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const localTime = useLocalTime()
  const { restoreProduct, purgeProduct, bulkRestore, bulkPurge } = mutations
  const { name, sku, deleted_at, status_before_delete: before } = product

  /** Errors are shown in a toast. */
  async function purge() {
    const operation = await purgeProduct.mutateAsync(product).catch(() => undefined)
    if (operation?.id) onPurge(operation.id)
  }

  return (
    <ListRow
      selected={isSelected}
      icon={<Checkbox aria-label={t('bulk.selectProduct', { name })} checked={isSelected} onCheckedChange={onSelect} />}
      title={name}
      details={[
        sku,
        localTime(deleted_at, 'minute') || t('trash.deletedAtFallback'),
        ...(before ? [t('trash.priorState', { status: tOr(`status.${before}`, before) })] : []),
      ].join(' · ')}
      actions={
        <span className="flex flex-wrap gap-1 pr-1">
          <Button
            type="button"
            variant="outline"
            size="sm"
            disabled={restoreProduct.isPending || bulkRestore.isPending}
            onClick={() => restoreProduct.mutate(product)}
          >
            {t('trash.restore')}
          </Button>
          {canWrite && (
            <Button
              type="button"
              variant="destructive-outline"
              size="sm"
              disabled={purgeProduct.isPending || bulkPurge.isPending}
              onClick={purge}
            >
              {t('trash.purge')}
            </Button>
          )}
        </span>
      }
    />
  )
}
