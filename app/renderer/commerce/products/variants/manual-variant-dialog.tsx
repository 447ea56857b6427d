import { Field, SelectField, SwitchField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { MoneyField } from '@/foundation/form/money-field'
import { NumberField } from '@/foundation/form/number-field'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { ProductOption, ProductVariant } from '../product'
import { SizeInputs } from './size-inputs'
import type { VariantMutations } from './use-variant-mutations'
import { hasValidNumbers, type RetailEntries, toRetailDetails } from './variant-form'

interface ManualVariantDialogProps extends ManualVariantFormProps {
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Creates the variant for one combination of option values. */
export function ManualVariantDialog({ open, onOpenChange, ...form }: Omit<ManualVariantDialogProps, 'onClose'>) {
  const { t } = useTexts('product-catalog')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="2xl"
      title={t('variants.addManualTitle')}
      description={t('variants.addManualDesc')}
    >
      <ManualVariantForm {...form} onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

interface ManualVariantFormProps extends Pick<VariantMutations, 'createVariant'> {
  /** The SKU of the product. The field for the variant's SKU begins with it. */
  sku: string
  /** The active options, with their active values only. */
  options: ProductOption[]
  /** Provides the initial price and the currency. */
  defaultVariant: ProductVariant | undefined
  onClose: () => void
}

interface Values extends RetailEntries {
  /** The chosen values by option id. */
  valueIds: Record<string, string>
  sku: string
  barcode: string
  price: number | undefined
}

function ManualVariantForm({ sku, options, defaultVariant, createVariant, onClose }: ManualVariantFormProps) {
  const { t } = useTexts('product-catalog')
  const currency = defaultVariant?.currency || 'VND'
  const form = useForm<Values>(undefined, {
    valueIds: {},
    sku: sku ? `${sku}-` : '',
    barcode: '',
    price: defaultVariant?.price_minor,
    priceAtCounter: undefined,
    lastImportedPrice: undefined,
    weight: undefined,
    length: undefined,
    width: undefined,
    height: undefined,
    isHidden: false,
  })
  const { values } = form
  const chosen = options.flatMap(({ id }) => values.valueIds[id] ?? [])
  const isComplete = values.sku.trim() !== '' && chosen.length === options.length && hasValidNumbers(values)

  const create = () =>
    createVariant.mutateAsync({
      body: {
        variant_sku: values.sku.trim(),
        barcode: values.barcode.trim() || undefined,
        option_value_ids: chosen,
        price_minor: values.price ?? 0,
        currency,
        availability_status: 'in_stock',
        status: 'active',
        attributes: {},
        retail_details: toRetailDetails(values),
      },
    })

  return (
    <Form form={form} onSubmit={create} onSaved={onClose}>
      <div className="grid items-start gap-4 sm:grid-cols-2">
        {options.map(({ id, label, values: choices }) => (
          <SelectField
            key={id}
            required
            label={label}
            placeholder={t('variants.chooseOption', { label })}
            value={values.valueIds[id] ?? ''}
            onChange={(valueId) => form.setValue('valueIds', { ...values.valueIds, [id]: valueId })}
            choices={choices.map((one) => ({ value: one.id, label: one.display_value || one.value }))}
          />
        ))}
      </div>
      <div className="grid items-start gap-4 sm:grid-cols-2">
        <TextField {...form.field('sku')} required label={t('variants.skuCode')} placeholder={`${sku}-DEN-S`} code />
        <TextField
          {...form.field('barcode')}
          spellCheck={false}
          label={t('variants.barcode')}
          placeholder="8938500..."
        />
      </div>
      <div className="grid items-start gap-4 sm:grid-cols-3">
        <MoneyField
          {...form.field('price')}
          required
          label={t('variants.retailPrice')}
          placeholder={t('variants.retailExample')}
          currency={currency}
        />
        <MoneyField
          {...form.field('priceAtCounter')}
          label={t('variants.counterPrice')}
          placeholder={t('variants.counterExample')}
          currency={currency}
          asTyped
        />
        <MoneyField
          {...form.field('lastImportedPrice')}
          label={t('variants.costPrice')}
          placeholder={t('variants.costExample')}
          currency={currency}
          asTyped
        />
      </div>
      <div className="grid items-start gap-4 sm:grid-cols-2">
        <NumberField
          {...form.field('weight')}
          label={t('variants.weightGram')}
          placeholder={t('variants.weightExample')}
          min={0}
          step="any"
        />
        <Field label={t('variants.dimensionsCm')} group>
          {() => (
            <SizeInputs
              size={values}
              onChange={(changes) => {
                for (const [side, value] of Object.entries(changes)) form.setValue(side as 'length', value)
              }}
            />
          )}
        </Field>
      </div>
      <SwitchField {...form.field('isHidden')} label={t('variants.hideFromCatalog')} />
      <FormFooter
        isSaving={form.isSaving}
        disabled={!isComplete}
        onCancel={onClose}
        label={t('variants.createManual')}
      />
    </Form>
  )
}
