import { z } from 'zod'
import { SelectField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { NumberField } from '@/foundation/form/number-field'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { Availability } from '../product'
import type { BulkUpdatePatch } from '../use-product-mutations'

interface BulkUpdateDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  count: number
  onUpdate: (patch: BulkUpdatePatch) => Promise<void>
}

/** In the order of the menu. */
const AVAILABILITIES = ['in_stock', 'low_stock', 'preorder', 'out_of_stock', 'unavailable'] as const

/** Sets the category, the price or the availability of all selected products. Empty fields change nothing. */
export function BulkUpdateDialog({ open, onOpenChange, count, onUpdate }: BulkUpdateDialogProps) {
  const { t } = useTexts('product-catalog')
  // "Cancel" keeps the entered values for the next opening.
  const form = useForm<BulkUpdateValues, BulkUpdatePatch>(schema, NOTHING)
  const { category, price, availability } = form.values
  const isEmpty = !category.trim() && price === undefined && availability === 'keep'

  function finish() {
    form.reset()
    onOpenChange(false)
  }

  return (
    <TitledDialog
      open={open}
      onOpenChange={finish}
      title={t('bulk.quickUpdate')}
      description={t('bulk.preview', { count })}
    >
      <Form form={form} onSubmit={onUpdate} onSaved={finish}>
        <TextField
          {...form.field('category')}
          label={t('bulk.category')}
          placeholder={t('bulk.categoryPlaceholder')}
          maxLength={200}
        />
        <NumberField
          {...form.field('price')}
          min={0}
          label={t('bulk.priceMinor')}
          placeholder={t('bulk.pricePlaceholder')}
        />
        <SelectField
          {...form.field('availability')}
          label={t('bulk.availability')}
          choices={[
            { value: 'keep', label: t('bulk.keepCurrent') },
            ...AVAILABILITIES.map((value) => ({ value, label: t(`availability.${value}`) })),
          ]}
        />
        <FormFooter
          isSaving={form.isSaving}
          disabled={isEmpty}
          onCancel={() => onOpenChange(false)}
          label={t('bulk.update')}
        />
      </Form>
    </TitledDialog>
  )
}

interface BulkUpdateValues {
  category: string
  /** In minor units, whatever the currency. */
  price?: number
  availability: Availability | 'keep'
}

const NOTHING: BulkUpdateValues = { category: '', price: undefined, availability: 'keep' }

const schema = z
  .object({
    category: z.string().trim(),
    price: z.number().min(0).optional(),
    availability: z.enum(['keep', ...AVAILABILITIES]),
  })
  .transform(
    ({ category, price, availability }): BulkUpdatePatch => ({
      ...(category && { category }),
      ...(price !== undefined && { price_minor: price }),
      ...(availability !== 'keep' && { availability_status: availability }),
    }),
  )
