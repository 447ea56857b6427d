import { useState } from 'react'
import type { Change } from '@/foundation/data/use-change'
import { Field } from '@/foundation/form/fields'
import { formatVnd, MICRO_VND_PER_VND } from '@/foundation/format/money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/foundation/ui/dialog'
import { Input } from '@/foundation/ui/input'

const PRESETS = [0, 100_000, 200_000, 500_000, 1_000_000]

interface BudgetDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Micro-đồng, 0 for none. Read once, at the opening. */
  budget: number
  setBudget: Change<number, unknown>
}

export function BudgetDialog({ open, onOpenChange, budget, setBudget }: BudgetDialogProps) {
  const { t } = useTexts('billing')
  const [amount, setAmount] = useState(Math.round(budget / MICRO_VND_PER_VND))
  const isSaving = setBudget.isRunning

  const save = () =>
    setBudget.run(amount * MICRO_VND_PER_VND).then(
      () => onOpenChange(false),
      // Told by a toast; the amount stays.
      () => {},
    )

  return (
    <Dialog open={open} onOpenChange={onOpenChange} saving={isSaving}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('wallet.budgetModalTitle')}</DialogTitle>
          <DialogDescription>{t('wallet.budgetModalDesc')}</DialogDescription>
        </DialogHeader>
        <form
          className="contents"
          onSubmit={(event) => {
            event.preventDefault()
            if (!isSaving) void save()
          }}
        >
          <Field label={t('wallet.budgetInputLabel')}>
            {(control) => (
              <Input
                {...control}
                type="number"
                inputMode="numeric"
                min={0}
                // The arrows' step; any whole number may be typed.
                step={50_000}
                placeholder="0"
                value={amount}
                onChange={(event) => setAmount(Math.max(0, Number.parseInt(event.target.value, 10) || 0))}
              />
            )}
          </Field>
          <div className="flex flex-wrap gap-2">
            {PRESETS.map((preset) => (
              <Button
                key={preset}
                type="button"
                size="sm"
                variant={preset === amount ? 'secondary' : 'outline'}
                onClick={() => setAmount(preset)}
              >
                {preset === 0 ? t('wallet.unlimited') : formatVnd(preset)}
              </Button>
            ))}
          </div>
          <p className="text-muted-foreground text-sm tabular-nums">
            {t('wallet.equivalentAmount')}: {formatVnd(amount)} {t('wallet.perDay')}
          </p>
          <DialogFooter>
            <Button type="button" variant="outline" disabled={isSaving} onClick={() => onOpenChange(false)}>
              {t('wallet.cancel')}
            </Button>
            <Button type="submit" formNoValidate disabled={isSaving}>
              {t(isSaving ? 'wallet.saving' : 'wallet.saveBudget')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
