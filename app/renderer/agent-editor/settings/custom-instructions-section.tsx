import type { Agent } from '@/agents/agent'
import { customInstructionsWithinLimit } from '@/agents/custom-instructions'
import { CustomInstructionsField } from '@/agents/custom-instructions-field'
import type { UpdateAgent } from '@/agents/use-agents'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { type AgentForm, agentFormOf, instructionChanges } from './agent-form'

interface CustomInstructionsSectionProps {
  agent: Agent
  form: UseFormReturn<AgentForm>
  onUpdate: UpdateAgent
}

/** The agent's custom instructions. Only admins and owners can edit them. */
export function CustomInstructionsSection({ agent, form, onUpdate }: CustomInstructionsSectionProps) {
  const { t } = useTexts('agents')
  const { canManage } = useRights()
  const { values, setValues, isSaving } = form
  const isChanged = Object.keys(instructionChanges(values, agent)).length > 0
  const save = () =>
    form.saveInPlace(
      (_, merge) => onUpdate((stored) => instructionChanges(merge(agentFormOf(stored)), stored)),
      ['instructions'],
    )

  return (
    <SettingsSection
      title={
        <span className="flex items-center gap-2">
          {t('customInstructions.title')}
          <Badge aria-hidden variant="secondary">
            {t('customInstructions.optional')}
          </Badge>
        </span>
      }
      description={t('customInstructions.appliesNext')}
      layout="open"
      unnamed
    >
      <CustomInstructionsField
        id={`agent-custom-instructions-${agent.id}`}
        value={values.instructions}
        labelHidden
        readOnly={!canManage}
        onChange={(changed) => setValues({ instructions: changed })}
      />
      {!canManage && !agent.custom_instructions && (
        <p className="text-muted-foreground text-sm">{t('customInstructions.empty')}</p>
      )}
      {canManage && isChanged && (
        <Button
          type="button"
          size="sm"
          className="self-end"
          disabled={isSaving || !customInstructionsWithinLimit(values.instructions)}
          onClick={save}
        >
          {isSaving ? t('common:saving') : t('customInstructions.save')}
        </Button>
      )}
    </SettingsSection>
  )
}
