import { SelectField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { TypedMoneyField } from '@/foundation/form/money-field'
import { useForm } from '@/foundation/form/use-form'
import { parseMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { AVAILABILITIES, type Availability, type ProductVariant } from '../product'
import { useBatch } from './use-batch'
import { buildVariantUpdateBody, type VariantMutations } from './use-variant-mutations'

interface BulkPriceDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  variants: ProductVariant[]
  mutations: VariantMutations
}

interface Values {
  price: string
  availability: Availability | 'keep'
}

/** Sets the price, the availability or both for all variants of a product. */
export function BulkPriceDialog({ open, onOpenChange, variants, mutations }: BulkPriceDialogProps) {
  const { t } = useTexts('product-catalog')
  const { updateVariant, refresh } = mutations
  const batch = useBatch(refresh)
  const form = useForm<Values>(undefined, { price: '', availability: 'keep' })
  const { price, availability } = form.values
  const isPriceWrong = variants.some(({ currency }) => !((parseMoney(price, currency) ?? 0) >= 0))

  async function apply() {
    const failures = await batch.run(variants, (variant) =>
      updateVariant.mutateAsync({
        inBatch: true,
        variant,
        buildBody: (stored) =>
          buildVariantUpdateBody(stored, {
            price_minor: parseMoney(price, stored.currency),
            availability_status: availability === 'keep' ? undefined : availability,
          }),
      }),
    )
    // Keeps the dialog open, so that the user can try again.
    if (failures > 0) throw new Error(`${failures} variants were not changed`)
  }

  function finish() {
    // The availability is kept for the next opening, because it is often the same.
    form.reset({ price: '', availability })
    onOpenChange(false)
  }

  return (
    <TitledDialog
      open={open}
      onOpenChange={finish}
      title={t('variants.applyBatchPrice')}
      description={t('variants.applyBatchPriceDesc')}
    >
      <Form form={form} onSubmit={apply} onSaved={finish}>
        <TypedMoneyField
          {...form.field('price')}
          currency={variants[0]?.currency ?? 'VND'}
          label={t('variants.retailPrice')}
          placeholder={t('variants.retailExample')}
          error={isPriceWrong ? t('common:invalid.amount') : undefined}
        />
        <SelectField
          {...form.field('availability')}
          label={t('bulk.availability')}
          choices={[
            { value: 'keep', label: t('variants.keepAvailability') },
            ...AVAILABILITIES.map((value) => ({ value, label: t(`variants.availability.${value}`) })),
          ]}
        />
        <FormFooter
          isSaving={form.isSaving}
          disabled={isPriceWrong || (!price.trim() && availability === 'keep')}
          onCancel={() => onOpenChange(false)}
          label={batch.progress ?? t('variants.applyBatch')}
        />
      </Form>
    </TitledDialog>
  )
}
