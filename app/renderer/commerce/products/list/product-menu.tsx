import { Copy, PackageCheck, PackageX, Trash2 } from 'lucide-react'
import { useClipboard } from '@/foundation/hooks/use-clipboard'
import { toast } from '@/foundation/session/toast-store'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
} from '@/foundation/ui/dropdown-menu'
import type { Product } from '../product'
import type { ProductMutations } from '../use-product-mutations'

interface ProductMenuProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The button of the row. The menu opens next to it, because all rows share one menu. */
  button: HTMLElement
  product: Product
  mutations: ProductMutations
}

/** Further actions for a product of the list. */
export function ProductMenu({ open, onOpenChange, button, product, mutations }: ProductMenuProps) {
  const { t } = useTexts('product-catalog')
  const { canManage } = useRights()
  const { copy } = useClipboard()
  const { setStatus, trashProduct, bulkProducts } = mutations
  const { id, sku, status, readiness } = product
  return (
    <DropdownMenu open={open} onOpenChange={onOpenChange}>
      <DropdownMenuContent align="end" anchor={button}>
        <DropdownMenuItem
          onClick={() => {
            void copy(sku)
            toast.success(t('table.skuCopied'))
          }}
        >
          <Copy />
          {t('table.copySku')}
        </DropdownMenuItem>
        {canManage && (
          <>
            {status === 'active' ? (
              <DropdownMenuItem onClick={() => setStatus.mutate({ id, action: 'deactivate' })}>
                <PackageX />
                {t('actions.deactivate')}
              </DropdownMenuItem>
            ) : (
              <DropdownMenuItem disabled={!readiness.ready} onClick={() => setStatus.mutate({ id, action: 'publish' })}>
                <PackageCheck />
                {t('actions.publish')}
              </DropdownMenuItem>
            )}
            <DropdownMenuSeparator />
            <DropdownMenuItem
              variant="destructive"
              // A bulk change may still increase the revision, which would look like a change by another user.
              disabled={bulkProducts.isPending}
              onClick={() => trashProduct.mutate(product)}
            >
              <Trash2 />
              {t('actions.trash')}
            </DropdownMenuItem>
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
