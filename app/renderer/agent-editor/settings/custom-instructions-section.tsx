import type { Agent } from '@/agents/agent'
import { customInstructionsWithinLimit, normalizeCustomInstructions } from '@/agents/custom-instructions'
import { CustomInstructionsField } from '@/agents/custom-instructions-field'
import type { UpdateAgent } from '@/agents/use-agents'
import { useEdits } from '@/foundation/form/use-edits'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { SettingsSection } from '@/foundation/ui/settings-row'

export function useInstructionEdits(agent: Agent) {
  const edits = useEdits({ text: agent.custom_instructions ?? '' })
  const text = normalizeCustomInstructions(edits.values.text)
  const isDirty = text !== normalizeCustomInstructions(edits.known.text)
  useUnsavedWarning(isDirty)
  const changes: Partial<Agent> = isDirty ? { custom_instructions: text } : {}
  return { ...edits, isDirty, changes }
}

interface CustomInstructionsSectionProps {
  agent: Agent
  edits: ReturnType<typeof useInstructionEdits>
  onUpdate: UpdateAgent
}

/** What the agent always remembers. Admins and owners edit it; everybody else reads it. */
export function CustomInstructionsSection({ agent, edits, onUpdate }: CustomInstructionsSectionProps) {
  const { t } = useTexts('agents', 'common')
  const { canManage } = useRights()
  const { values, change, isDirty, changes, saving, save } = edits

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
        value={values.text}
        labelHidden
        readOnly={!canManage}
        onChange={(changed) => change({ text: changed })}
      />
      {!canManage && !agent.custom_instructions && (
        <p className="text-muted-foreground text-sm">{t('customInstructions.empty')}</p>
      )}
      {canManage && isDirty && (
        <Button
          type="button"
          size="sm"
          className="self-end"
          disabled={saving || !customInstructionsWithinLimit(values.text)}
          onClick={() => save(() => onUpdate(() => changes))}
        >
          {saving ? t('common:saving') : t('customInstructions.save')}
        </Button>
      )}
    </SettingsSection>
  )
}
