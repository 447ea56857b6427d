import { useAgentChoices } from '@/agents/use-agent-choices'
import { ChoiceField } from '@/foundation/form/fields'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'

/** Who carries the job out. */
export function AgentField(binding: FieldBinding<string>) {
  const { t } = useTexts('cron')
  const agents = useAgentChoices()
  return (
    <ChoiceField
      {...binding}
      label={t('create.agentLabel')}
      placeholder={t('create.agentIdPlaceholder')}
      noneLabel={t('create.agentIdPlaceholder')}
      choices={agents}
    />
  )
}
