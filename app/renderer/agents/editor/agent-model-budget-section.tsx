import { DollarSign, ShieldCheck } from 'lucide-react'
import { type RefObject, useId } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Input } from '@/foundation/ui/input'
import { Label } from '@/foundation/ui/label'
import type { AgentPurpose } from '../agent'
import { isBudgetValid, UNREADABLE_NUMBER } from './agent-form'
import { AgentPurposeBadge } from './agent-purpose-badge'

interface AgentModelBudgetSectionProps {
  purpose?: AgentPurpose
  field: RefObject<HTMLInputElement | null>
  budget: string
  onChange: (budget: string) => void
}

export function AgentModelBudgetSection({ purpose, field, budget, onChange }: AgentModelBudgetSectionProps) {
  const { t } = useTexts('agents')
  const id = useId()
  const isValid = isBudgetValid(budget)
  return (
    <section aria-labelledby={`${id}-title`} className="flex flex-col gap-3">
      <div className="flex items-center justify-between gap-4">
        <h4 id={`${id}-title`} className="font-semibold text-base">
          {t('detail.model.title')}
        </h4>
        {purpose && <AgentPurposeBadge purpose={purpose} />}
      </div>
      <Alert tone="info" role="note" icon={<ShieldCheck />}>
        <AlertDescription>{t('detail.model.managed')}</AlertDescription>
      </Alert>
      <div className="flex flex-col gap-1 sm:max-w-72">
        <Label htmlFor={`${id}-budget`}>{t('detail.model.budget')}</Label>
        <div className="relative">
          <DollarSign
            aria-hidden
            className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
          />
          <Input
            ref={field}
            id={`${id}-budget`}
            type="number"
            inputMode="decimal"
            step={0.01}
            min={0}
            value={budget === UNREADABLE_NUMBER ? '' : budget}
            placeholder={t('detail.model.budgetPlaceholder')}
            aria-invalid={isValid ? undefined : true}
            aria-describedby={`${id}-hint`}
            className="pl-8"
            // Such a field gives an empty text for what isn't a number, which would lift the limit.
            onChange={({ target }) => onChange(target.validity.badInput ? UNREADABLE_NUMBER : target.value)}
            // Typed into an empty field, it isn't even a change.
            onBlur={({ target }) => target.validity.badInput && onChange(UNREADABLE_NUMBER)}
          />
        </div>
        <p id={`${id}-hint`} className={isValid ? 'text-muted-foreground text-xs' : 'text-danger text-xs'}>
          {isValid ? t('detail.model.budgetHint') : t('detail.model.budgetInvalid')}
        </p>
      </div>
    </section>
  )
}
