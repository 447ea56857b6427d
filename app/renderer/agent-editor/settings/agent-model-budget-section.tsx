import { ShieldCheck } from 'lucide-react'
import type { AgentPurpose } from '@/agents/agent'
import { MoneyField } from '@/foundation/form/money-field'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { type AgentForm, centsToDollars, dollarsToCents } from './agent-form'
import { AgentPurposeBadge } from './agent-purpose-badge'

interface AgentModelBudgetSectionProps {
  purpose?: AgentPurpose
  form: UseFormReturn<AgentForm>
}

export function AgentModelBudgetSection({ purpose, form }: AgentModelBudgetSectionProps) {
  const { t } = useTexts('agents')
  const { value: budget, onChange, ...field } = form.field('budget')
  return (
    <SettingsSection title={t('detail.model.title')} action={purpose && <AgentPurposeBadge purpose={purpose} />}>
      <p className="flex gap-2 py-3 text-muted-foreground text-sm">
        <ShieldCheck aria-hidden className="mt-0.5 size-4 shrink-0 text-info" />
        {t('detail.model.managed')}
      </p>
      <MoneyField
        {...field}
        row
        currency="USD"
        value={dollarsToCents(budget) ?? undefined}
        onChange={(cents) => onChange(centsToDollars(cents))}
        label={t('detail.model.budget')}
        placeholder={t('detail.model.budgetPlaceholder')}
        hint={t('detail.model.budgetHint')}
      />
    </SettingsSection>
  )
}
