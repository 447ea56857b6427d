import { Check, X } from 'lucide-react'
import { MoneyInput } from '@/foundation/form/money-field'
import { NumberInput } from '@/foundation/form/number-field'
import { useForm } from '@/foundation/form/use-form'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Checkbox } from '@/foundation/ui/checkbox'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { isFocusLost } from '@/foundation/ui/restore-focus'
import { TableActions, TableCell, TableRow } from '@/foundation/ui/table'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { VirtualRowProps } from '@/foundation/ui/virtual-table'
import type { ProductVariant } from '../product'
import { SizeInputs } from './size-inputs'
import type { VariantMutations } from './use-variant-mutations'
import { CombinationCell, QuantityCell } from './variant-cells'
import { hasValidNumbers, type VariantRowForm, variantFormOf, variantUpdate } from './variant-form'
import { WholesaleDialog } from './wholesale-dialog'

interface VariantRowEditorProps extends Pick<VariantMutations, 'updateVariant'> {
  row: VirtualRowProps
  variant: ProductVariant
  /** `hadFocus` is true if the focus was in the row or nowhere. It should then return to the "Edit" button. */
  onClose: (hadFocus: boolean) => void
}

/** The row of a variant while it is being edited. Enter saves it. */
export function VariantRowEditor({ row, variant, updateVariant, onClose }: VariantRowEditorProps) {
  const { t } = useTexts('product-catalog')
  const form = useForm<VariantRowForm>(undefined, variantFormOf(variant))
  const wholesale = useDialog()
  useUnsavedWarning(form.isDirty, { isSaving: form.isSaving })
  const { currency } = variant
  const { sku, wholesaleTiers } = form.values
  const error = !sku.trim()
    ? t('variants.skuNeeded')
    : hasValidNumbers(form.values)
      ? undefined
      : t('variants.numberUnreadable')
  const notice = form.editedWhileSaving
    ? t('common:unsaved.since')
    : form.changedByOthers && !form.isSaving && t('variants.changedMeanwhile')

  function close() {
    const row = document.querySelector(`[data-form="${form.id}"]`)
    onClose(isFocusLost() || !!row?.contains(document.activeElement))
  }

  /** Errors are shown in a toast, and the row stays open. */
  async function save() {
    const success = await form.save((_, merge) =>
      updateVariant.mutateAsync({
        variant,
        buildBody: (stored) => variantUpdate(stored, merge(variantFormOf(stored))),
      }),
    )
    if (success && !form.isDirtyNow()) close()
  }

  const entry = <Name extends keyof VariantRowForm>(name: Name) => ({
    value: form.values[name],
    onChange: (value: VariantRowForm[Name]) => form.setValues({ [name]: value }),
  })
  const text = (name: 'sku' | 'barcode') => ({
    value: form.values[name],
    onChange: ({ target }: { target: { value: string } }) => form.setValue(name, target.value),
    spellCheck: false,
  })
  return (
    <>
      <TableRow
        {...row}
        data-form={form.id}
        selected
        className="bg-surface"
        onKeyDown={(event) => {
          if (event.key === 'Enter' && event.target instanceof HTMLInputElement && !error) void save()
        }}
      >
        <CombinationCell t={t} variant={variant} notice={notice} />
        <TableCell>
          <div className="flex flex-col gap-1">
            <Input
              {...text('sku')}
              aria-label={t('variants.skuCode')}
              placeholder={t('variants.skuPlaceholder')}
              className="font-mono"
            />
            <Input
              {...text('barcode')}
              aria-label={t('variants.barcode')}
              placeholder={t('variants.barcodePlaceholder')}
            />
          </div>
        </TableCell>
        <TableCell>
          <MoneyInput
            {...entry('price')}
            currency={currency}
            autoFocus
            aria-label={t('variants.retailPrice')}
            placeholder={t('variants.retailPlaceholder')}
          />
        </TableCell>
        <TableCell>
          <MoneyInput
            {...entry('priceAtCounter')}
            currency={currency}
            asTyped
            aria-label={t('variants.counterPrice')}
            placeholder={t('variants.counterPlaceholder')}
          />
        </TableCell>
        <TableCell>
          <MoneyInput
            {...entry('lastImportedPrice')}
            currency={currency}
            asTyped
            aria-label={t('variants.costPrice')}
            placeholder={t('variants.costPlaceholder')}
          />
        </TableCell>
        <QuantityCell t={t} />
        <TableCell>
          <NumberInput
            {...entry('weight')}
            aria-label={t('variants.weightGram')}
            placeholder="Gram"
            min={0}
            step="any"
          />
        </TableCell>
        <TableCell>
          <SizeInputs size={form.values} onChange={form.setValues} />
        </TableCell>
        <TableCell>
          <Button
            type="button"
            variant="outline"
            size="sm"
            onClick={() => wholesale.open(true)}
            className="stacked:h-auto! stacked:min-h-control stacked:max-w-full stacked:whitespace-normal!"
          >
            {wholesaleTiers.length > 0
              ? t('variants.tiersTyped', { count: wholesaleTiers.length })
              : t('variants.addWholesale')}
          </Button>
        </TableCell>
        <TableCell>
          <Checkbox
            aria-label={t('variants.hideFromCatalog')}
            title={t('variants.hideFromCatalog')}
            checked={form.values.isHidden}
            onCheckedChange={(isHidden) => form.setValue('isHidden', isHidden)}
          />
        </TableCell>
        <TableActions>
          <IconButton label={t('actions.save')} disabledReason={error} loading={form.isSaving} onClick={save}>
            <Check />
          </IconButton>
          <IconButton label={t('actions.cancel')} disabled={form.isSaving} onClick={close}>
            <X />
          </IconButton>
        </TableActions>
      </TableRow>
      {wholesale.subject && (
        <WholesaleDialog
          key={wholesale.opening}
          {...wholesale.dialog}
          tiers={wholesaleTiers}
          currency={currency}
          // Only changes the form. The row saves the tiers together with its other fields.
          onSave={async (buildTiers) => form.setValue('wholesaleTiers', buildTiers(form.getValues().wholesaleTiers))}
        />
      )}
    </>
  )
}
