import { Layers } from 'lucide-react'
import { useState } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { TableHead, TableRow } from '@/foundation/ui/table'
import { useDialog } from '@/foundation/ui/use-dialog'
import { VirtualTable } from '@/foundation/ui/virtual-table'
import { type ProductVariant, sellableVariants, type WholesaleTier } from '../product'
import type { VariantMutations } from './use-variant-mutations'
import { variantFormOf, variantUpdate } from './variant-form'
import { VariantRow } from './variant-row'
import { VariantRowEditor } from './variant-row-editor'
import { WholesaleDialog } from './wholesale-dialog'

/** Widths in pixels, in the order of the headings below. */
const COLUMNS = [160, 170, 120, 120, 120, 80, 100, 180, 150, 90, 90]
const HEADINGS = [
  ...(['combination', 'skuCode', 'retailPrice', 'counterPrice', 'costPrice', 'quantity'] as const),
  ...(['weightGram', 'dimensionsCm', 'wholesaleTiers', 'hidden', 'actions'] as const),
]

interface VariantTableProps extends Pick<VariantMutations, 'updateVariant'> {
  /** All variants of the product. */
  variants: ProductVariant[]
}

export function VariantTable({ variants, updateVariant }: VariantTableProps) {
  const { t } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const [edited, setEdited] = useState<string[]>([])
  /** The variant that was just edited, until its "Edit" button has the focus again. */
  const [lastEditedId, setLastEditedId] = useState<string>()
  const wholesale = useDialog<string>()
  // The default variant stays visible while it is being edited, even if the product has other variants by then.
  const sellable = sellableVariants(variants)
  const rows = variants.filter((one) => sellable.includes(one) || edited.includes(one.id))
  const wholesaleVariant = variants.find(({ id }) => id === wholesale.subject)

  function close(id: string, hadFocus: boolean) {
    setEdited((all) => all.filter((one) => one !== id))
    if (hadFocus) setLastEditedId(id)
  }

  async function saveTiers(variant: ProductVariant, buildTiers: (stored: WholesaleTier[]) => WholesaleTier[]) {
    const buildBody = (stored: ProductVariant) => {
      const form = variantFormOf(stored)
      return variantUpdate(stored, { ...form, wholesaleTiers: buildTiers(form.wholesaleTiers) })
    }
    await updateVariant.mutateAsync({ variant, buildBody })
  }

  if (rows.length === 0)
    return (
      <p className="flex flex-col items-center gap-2 py-6 text-center text-muted-foreground text-sm">
        <Layers aria-hidden className="size-5" />
        {t('variants.empty')}
      </p>
    )

  const header = (
    <TableRow>
      {HEADINGS.map((heading) => (
        <TableHead key={heading} actions={heading === 'actions'} className="first:sticky first:left-0 first:bg-inherit">
          {t(`variants.${heading}`)}
        </TableHead>
      ))}
    </TableRow>
  )
  return (
    <>
      <VirtualTable
        items={rows}
        getItemKey={({ id }) => id}
        rowHeight={49}
        columns={COLUMNS}
        actions={2}
        keptKeys={edited}
        header={header}
        className="max-h-[70dvh]"
      >
        {(variant, row) =>
          edited.includes(variant.id) ? (
            <VariantRowEditor
              key={variant.id}
              row={row}
              variant={variant}
              updateVariant={updateVariant}
              onClose={(hadFocus) => close(variant.id, hadFocus)}
            />
          ) : (
            <VariantRow
              key={variant.id}
              row={row}
              variant={variant}
              canWrite={canWrite}
              wasEdited={lastEditedId === variant.id}
              onFocus={() => setLastEditedId(undefined)}
              onEdit={() => setEdited([...edited, variant.id])}
              onWholesale={() => wholesale.open(variant.id)}
            />
          )
        }
      </VirtualTable>
      {wholesaleVariant && (
        <WholesaleDialog
          key={wholesale.opening}
          {...wholesale.dialog}
          tiers={wholesaleVariant.retail_details?.wholesale_price ?? []}
          currency={wholesaleVariant.currency}
          onSave={(buildTiers) => saveTiers(wholesaleVariant, buildTiers)}
        />
      )}
    </>
  )
}
