import { Check, X } from 'lucide-react'
import { MoneyInput } from '@/foundation/form/money-field'
import { NumberInput } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Checkbox } from '@/foundation/ui/checkbox'
import { useFocusAfterSave } from '@/foundation/ui/focus-heirs'
import { IconButton } from '@/foundation/ui/icon-button'
import { Input } from '@/foundation/ui/input'
import { TableActions, TableCell, TableRow } from '@/foundation/ui/table'
import type { VirtualRowProps } from '@/foundation/ui/virtual-table'
import type { ProductVariant } from '../product'
import { SizeInputs } from './size-inputs'
import { CombinationCell, QuantityCell } from './variant-cells'
import { isReadable, type VariantRowForm } from './variant-form'

interface VariantRowEditorProps {
  row: VirtualRowProps
  variant: ProductVariant
  form: VariantRowForm
  onChange: (changes: Partial<VariantRowForm>) => void
  isSaving: boolean
  onSave: () => void
  onCancel: () => void
  onWholesale: () => void
}

/** One variant's row, with a field in each cell. Enter saves it. */
export function VariantRowEditor(props: VariantRowEditorProps) {
  const { row, variant, form, onChange, isSaving, onSave, onCancel, onWholesale } = props
  const { t } = useTexts('product-catalog')
  const { currency } = variant
  useFocusAfterSave(isSaving)
  const problem = !form.sku.trim()
    ? t('variants.skuNeeded')
    : isReadable(form)
      ? undefined
      : t('variants.numberUnreadable')
  const money = (name: 'price' | 'priceAtCounter' | 'lastImportedPrice') => ({
    value: form[name],
    onChange: (value: number | undefined) => onChange({ [name]: value }),
    currency,
    disabled: isSaving,
  })
  return (
    <TableRow
      {...row}
      selected
      className="bg-surface"
      onKeyDown={(event) => {
        if (event.key !== 'Enter') return
        if (event.target instanceof HTMLInputElement && !problem && !isSaving) onSave()
      }}
    >
      <CombinationCell t={t} variant={variant} />
      <TableCell>
        <div className="flex flex-col gap-1">
          <Input
            aria-label={t('variants.skuCode')}
            placeholder={t('variants.skuPlaceholder')}
            spellCheck={false}
            disabled={isSaving}
            value={form.sku}
            onChange={({ target }) => onChange({ sku: target.value })}
            className="font-mono"
          />
          <Input
            aria-label={t('variants.barcode')}
            placeholder={t('variants.barcodePlaceholder')}
            spellCheck={false}
            disabled={isSaving}
            value={form.barcode}
            onChange={({ target }) => onChange({ barcode: target.value })}
          />
        </div>
      </TableCell>
      <TableCell>
        <MoneyInput
          {...money('price')}
          autoFocus
          aria-label={t('variants.retailPrice')}
          placeholder={t('variants.retailPlaceholder')}
        />
      </TableCell>
      <TableCell>
        <MoneyInput
          {...money('priceAtCounter')}
          aria-label={t('variants.counterPrice')}
          placeholder={t('variants.counterPlaceholder')}
        />
      </TableCell>
      <TableCell>
        <MoneyInput
          {...money('lastImportedPrice')}
          aria-label={t('variants.costPrice')}
          placeholder={t('variants.costPlaceholder')}
        />
      </TableCell>
      <QuantityCell t={t} />
      <TableCell>
        <NumberInput
          aria-label={t('variants.weightGram')}
          placeholder="Gram"
          min={0}
          step="any"
          disabled={isSaving}
          value={form.weight}
          onChange={(weight) => onChange({ weight })}
        />
      </TableCell>
      <TableCell>
        <SizeInputs size={form} onChange={onChange} disabled={isSaving} />
      </TableCell>
      <TableCell>
        <Button
          type="button"
          variant="outline"
          size="sm"
          disabled={isSaving}
          onClick={onWholesale}
          className="stacked:h-auto! stacked:min-h-control stacked:max-w-full stacked:whitespace-normal!"
        >
          {form.wholesaleTiers.length > 0
            ? t('variants.tiersTyped', { count: form.wholesaleTiers.length })
            : t('variants.addWholesale')}
        </Button>
      </TableCell>
      <TableCell>
        <Checkbox
          aria-label={t('variants.hideFromCatalog')}
          title={t('variants.hideFromCatalog')}
          disabled={isSaving}
          checked={form.isHidden}
          onCheckedChange={(isHidden) => onChange({ isHidden })}
        />
      </TableCell>
      <TableActions>
        <IconButton label={t('actions.save')} disabledReason={problem} waits={isSaving} onClick={onSave}>
          <Check />
        </IconButton>
        <IconButton label={t('actions.cancel')} disabled={isSaving} onClick={onCancel}>
          <X />
        </IconButton>
      </TableActions>
    </TableRow>
  )
}
