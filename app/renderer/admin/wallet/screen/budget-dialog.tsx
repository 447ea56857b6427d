import { useState } from 'react'
import { z } from 'zod'
import type { AppMutation } from '@/foundation/data/use-app-mutation'
import { EditedWhileSavingNotice, Form } from '@/foundation/form/form'
import { MoneyField } from '@/foundation/form/money-field'
import { useForm } from '@/foundation/form/use-form'
import { formatVnd, MICRO_VND_PER_VND } from '@/foundation/format/money'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { QuickPicks } from './quick-picks'

const QUICK_PICKS = [0, 100_000, 200_000, 500_000, 1_000_000]

/** In whole đồng. */
const schema = z.object({ amount: z.number({ error: () => translator.t('common:invalid.amount') }) })

interface BudgetDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** In micro-đồng; 0 means no limit. */
  budget: number
  setBudget: AppMutation<number, unknown>
}

export function BudgetDialog({ open, onOpenChange, budget, setBudget }: BudgetDialogProps) {
  const { t } = useTexts('billing')
  const [stored, setStored] = useState(budget)
  const form = useForm(schema, { amount: Math.round(stored / MICRO_VND_PER_VND) })
  // Follows another user's change only until this user has chosen an amount.
  if (stored !== budget && !form.isTouched) setStored(budget)
  const { amount } = form.values

  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      title={t('wallet.budgetModalTitle')}
      description={t('wallet.budgetModalDesc')}
    >
      <Form
        form={form}
        whileSaving="editable"
        // Saving an untouched budget could overwrite a newer one.
        onSubmit={async (checked) => form.isTouched && setBudget.mutateAsync(checked.amount * MICRO_VND_PER_VND)}
        onSaved={() => onOpenChange(false)}
      >
        <QuickPicks
          amounts={QUICK_PICKS}
          noneLabel={t('wallet.unlimited')}
          value={amount}
          onChange={(pick) => form.setValue('amount', pick)}
        />
        <MoneyField
          {...form.field('amount')}
          onChange={(entered) => form.setValue('amount', Math.max(0, entered ?? 0))}
          label={t('wallet.budgetInputLabel')}
          currency="VND"
          step={50_000}
          min={0}
          placeholder="0"
        />
        <p className="text-muted-foreground text-sm tabular-nums">
          {t('wallet.equivalentAmount')}: {Number.isNaN(amount) ? '-' : formatVnd(amount)} {t('wallet.perDay')}
        </p>
        <DialogFooter>
          <EditedWhileSavingNotice />
          <Button type="button" variant="outline" disabled={form.isSaving} onClick={() => onOpenChange(false)}>
            {t('wallet.cancel')}
          </Button>
          <Button type="submit" disabled={form.isSaving}>
            {t(form.isSaving ? 'wallet.saving' : 'wallet.saveBudget')}
          </Button>
        </DialogFooter>
      </Form>
    </TitledDialog>
  )
}
