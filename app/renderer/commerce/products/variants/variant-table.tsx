import { Layers } from 'lucide-react'
import { useState } from 'react'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { toast } from '@/foundation/session/toast-store'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { TableHead, TableRow } from '@/foundation/ui/table'
import { useDialog } from '@/foundation/ui/use-dialog'
import { VirtualTable } from '@/foundation/ui/virtual-table'
import type { ProductVariant, WholesaleTier } from '../product'
import type { VariantMutations } from './use-variant-mutations'
import { type VariantRowForm, variantFormOf, variantUpdate } from './variant-form'
import { VariantRow } from './variant-row'
import { VariantRowEditor } from './variant-row-editor'
import { WholesaleDialog } from './wholesale-dialog'

/** In pixels, in the order of the headings below. */
const COLUMNS = [160, 170, 120, 120, 120, 80, 100, 180, 150, 90, 90]
const HEADINGS = [
  ...(['combination', 'skuCode', 'retailPrice', 'counterPrice', 'costPrice', 'quantity'] as const),
  ...(['weightGram', 'dimensionsCm', 'wholesaleTiers', 'hidden', 'actions'] as const),
]

/** The row that is being edited, as it was when that began, and as it is typed. */
interface Editing {
  variantId: string
  begun: VariantRowForm
  form: VariantRowForm
  /** Of the variant at the beginning, until the user was told that somebody else has changed it since. */
  revision?: number
}

interface VariantTableProps extends Pick<VariantMutations, 'updateVariant'> {
  variants: ProductVariant[]
}

export function VariantTable({ variants, updateVariant }: VariantTableProps) {
  const { t } = useTexts('product-catalog')
  const { canWrite } = useRights()
  const [editing, setEditing] = useState<Editing>()
  /** Of the variant whose row was just edited, until the focus is back on the button that began it. */
  const [leftId, setLeftId] = useState<string>()
  const wholesale = useDialog<string>()
  const isDirty = editing !== undefined && JSON.stringify(editing.form) !== JSON.stringify(editing.begun)
  useUnsavedWarning(isDirty)

  function edit(variant: ProductVariant) {
    if (isDirty) return toast.warning(t('variants.rowOpen'))
    const form = variantFormOf(variant)
    setEditing({ variantId: variant.id, begun: form, form, revision: variant.revision })
  }

  /** A failure is told by a toast, and the row stays open. */
  async function save(variant: ProductVariant, { form, begun, revision = variant.revision }: Editing) {
    const bodyOver = (now: ProductVariant) => variantUpdate(now, form, begun)
    const isSaved = await updateVariant.run({ variant: { ...variant, revision }, bodyOver }).then(
      () => true,
      () => false,
    )
    setEditing((current) => {
      if (current?.variantId !== variant.id) return current
      return isSaved ? undefined : { ...current, revision: undefined }
    })
    if (isSaved) setLeftId(variant.id)
  }

  const wholesaleVariant = variants.find(({ id }) => id === wholesale.subject)
  const editedTiers = editing?.variantId === wholesale.subject ? editing?.form.wholesaleTiers : undefined

  /** Those of a row that is being edited are saved with it. */
  async function saveTiers(variant: ProductVariant, tiersOver: (stored: WholesaleTier[]) => WholesaleTier[]) {
    const edit = (form: VariantRowForm) => ({ ...form, wholesaleTiers: tiersOver(form.wholesaleTiers) })
    if (editing?.variantId === variant.id) return setEditing({ ...editing, form: edit(editing.form) })
    const form = variantFormOf(variant)
    await updateVariant.run({ variant, bodyOver: (now) => variantUpdate(now, edit(form), form) })
  }

  if (variants.length === 0)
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
        items={variants}
        keyOf={({ id }) => id}
        rowHeight={49}
        columns={COLUMNS}
        actions={2}
        keptKey={editing?.variantId}
        header={header}
        className="max-h-[70dvh]"
      >
        {(variant, row) =>
          editing?.variantId === variant.id ? (
            <VariantRowEditor
              key={variant.id}
              row={row}
              variant={variant}
              form={editing.form}
              onChange={(changes) => setEditing({ ...editing, form: { ...editing.form, ...changes } })}
              isSaving={updateVariant.isRunning}
              onSave={() => save(variant, editing)}
              onCancel={() => {
                setEditing(undefined)
                setLeftId(variant.id)
              }}
              onWholesale={() => wholesale.open(variant.id)}
            />
          ) : (
            <VariantRow
              key={variant.id}
              row={row}
              variant={variant}
              canWrite={canWrite}
              wasEdited={leftId === variant.id}
              onFocus={() => setLeftId(undefined)}
              onEdit={() => edit(variant)}
              onWholesale={() => wholesale.open(variant.id)}
            />
          )
        }
      </VirtualTable>
      {wholesaleVariant && (
        <WholesaleDialog
          key={wholesale.opening}
          {...wholesale.dialog}
          tiers={editedTiers ?? wholesaleVariant.retail_details?.wholesale_price ?? []}
          currency={wholesaleVariant.currency}
          onSave={(tiersOver) => saveTiers(wholesaleVariant, tiersOver)}
        />
      )}
    </>
  )
}
