import { Plus, Trash2 } from 'lucide-react'
import { z } from 'zod'
import { rowKey } from '@/foundation/data/row-keys'
import { Form, FormFooter } from '@/foundation/form/form'
import { MoneyField } from '@/foundation/form/money-field'
import { NumberField } from '@/foundation/form/number-field'
import { useForm } from '@/foundation/form/use-form'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { IconButton } from '@/foundation/ui/icon-button'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { WholesaleTier } from '../product'

interface WholesaleDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  tiers: WholesaleTier[]
  currency: string
  /** Saves the tiers. The callback merges the user's edits into the stored tiers. */
  onSave: (buildTiers: (stored: WholesaleTier[]) => WholesaleTier[]) => Promise<unknown>
}

/** Edits the wholesale prices of a variant. */
export function WholesaleDialog({ open, onOpenChange, ...tiers }: WholesaleDialogProps) {
  const { t } = useTexts('product-catalog')
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      title={t('variants.wholesaleDialogTitle')}
      description={t('variants.wholesaleDialogDesc')}
    >
      <TiersForm {...tiers} onClose={() => onOpenChange(false)} />
    </TitledDialog>
  )
}

type TiersFormProps = Pick<WholesaleDialogProps, 'tiers' | 'currency' | 'onSave'> & { onClose: () => void }

function TiersForm({ tiers, currency, onSave, onClose }: TiersFormProps) {
  const { t } = useTexts('product-catalog')
  const form = useForm<TiersValues, WholesaleTier[]>(schema, { tiers })
  const lines = form.values.tiers
  return (
    <Form
      form={form}
      whileSaving="editable"
      onSubmit={(_, merge) => onSave((stored) => merge({ tiers: stored }))}
      onSaved={onClose}
    >
      {lines.length === 0 && (
        <p className="py-4 text-center text-muted-foreground text-sm">{t('variants.noWholesaleTiers')}</p>
      )}
      <ol className="flex flex-col gap-3">
        {lines.map((line, index) => (
          <li ref={passFocusToNextRow} key={rowKey(line)} className="flex items-start gap-3">
            <span className="mt-7 w-6 text-muted-foreground text-sm tabular-nums">#{index + 1}</span>
            <NumberField
              {...form.field(`tiers.${index}.quantity`)}
              // Focuses a tier that was just added.
              autoFocus={!form.stored.tiers.some((one) => rowKey(one) === rowKey(line))}
              label={t('variants.wholesaleQty')}
              placeholder={t('variants.wholesaleQtyExample')}
              min={1}
              step="any"
              className="flex-1"
            />
            <MoneyField
              {...form.field(`tiers.${index}.price`)}
              label={t('variants.wholesalePrice')}
              placeholder={t('variants.wholesalePriceExample')}
              currency={currency}
              asTyped
              className="flex-1"
            />
            <IconButton
              label={t('variants.removeTier', { number: index + 1 })}
              onClick={() => form.setValue('tiers', lines.toSpliced(index, 1))}
              className="mt-6"
            >
              <Trash2 />
            </IconButton>
          </li>
        ))}
      </ol>
      <Button
        type="button"
        variant="outline"
        className="self-start"
        onClick={() => form.setValue('tiers', [...lines, {}])}
      >
        <Plus />
        {t('variants.addWholesaleTier')}
      </Button>
      <FormFooter isSaving={form.isSaving} onCancel={onClose} label={t('variants.saveTiers')} />
    </Form>
  )
}

interface TiersValues {
  tiers: Partial<WholesaleTier>[]
}

/** A tier with only a quantity or only a price is incomplete. */
const tierSchema = z
  .object({ quantity: z.number().min(0).optional(), price: z.number().min(0).optional() })
  .superRefine(({ quantity, price }, issues) => {
    if (quantity === 0 || (quantity === undefined) === (price === undefined)) return
    issues.addIssue({
      code: 'custom',
      path: [quantity === undefined ? 'quantity' : 'price'],
      message: translator.t('common:invalid.required'),
    })
  })

/**
 * Removes empty tiers and those for 0 pieces. The others must stay the same objects: copies made by `z.object` would
 * lose the fields of other systems and the row keys, which are needed to merge the edits.
 */
const schema = z
  .custom<TiersValues>()
  .superRefine(({ tiers }, context) => {
    for (const [index, tier] of tiers.entries())
      for (const { path, message } of tierSchema.safeParse(tier).error?.issues ?? [])
        context.addIssue({ code: 'custom', path: ['tiers', index, ...path], message })
  })
  .transform(({ tiers }) => tiers.filter(({ quantity, price }) => quantity && price !== undefined) as WholesaleTier[])
