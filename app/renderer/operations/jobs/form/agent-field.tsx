import { AgentField as AnyAgentField } from '@/agents/agent-field'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'

export function AgentField(binding: FieldBinding<string>) {
  const { t } = useTexts('cron')
  return (
    <AnyAgentField
      {...binding}
      label={t('create.agentLabel')}
      placeholder={t('create.agentIdPlaceholder')}
      noneLabel={t('create.agentIdPlaceholder')}
    />
  )
}
