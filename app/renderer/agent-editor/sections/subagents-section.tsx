import type { SubagentsConfig } from '@/agents/agent'
import { bindFields } from '@/foundation/form/bind-fields'
import { Field, SelectField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Combobox } from '@/foundation/ui/combobox'
import { useProviderModels, useProviders } from '@/resources/providers/use-providers'
import { OptionalSettings } from './optional-settings'
import { useConfigDefaults } from './use-config-defaults'

interface SubagentsSectionProps {
  enabled: boolean
  value: SubagentsConfig
  onToggle: (enabled: boolean) => void
  onChange: (value: SubagentsConfig) => void
}

/** How many sub-agents an agent may start, how deeply they are nested, and which model they use. */
export function SubagentsSection({ enabled, value, onToggle, onChange }: SubagentsSectionProps) {
  const { t } = useTexts('agents')
  const defaults = useConfigDefaults().agents.subagents
  const field = bindFields(value, onChange)
  const depth = field('maxSpawnDepth')
  return (
    <OptionalSettings
      title={t('configSections.subagents.title')}
      description={t('configSections.subagents.description')}
      enabled={enabled}
      onToggle={onToggle}
    >
      <NumberField
        row
        {...field('maxConcurrent')}
        label={t('configSections.subagents.maxConcurrent')}
        tip="Maximum number of sub-agents that can run simultaneously for this agent."
        placeholder={defaults.maxConcurrent}
      />
      <SelectField
        row
        value={depth.value?.toString()}
        onChange={(chosen) => depth.onChange(chosen ? Number(chosen) : undefined)}
        label={t('configSections.subagents.maxSpawnDepth')}
        tip="How many levels deep sub-agents can spawn other sub-agents. Depth 1 means only the parent can spawn."
        placeholder={String(defaults.maxSpawnDepth)}
        choices={['1', '2', '3', '4', '5']}
      />
      <NumberField
        row
        {...field('maxChildrenPerAgent')}
        label={t('configSections.subagents.maxChildrenPerAgent')}
        tip="Maximum number of sub-agents a single parent agent can spawn in one session."
        placeholder={defaults.maxChildrenPerAgent}
      />
      <NumberField
        row
        {...field('archiveAfterMinutes')}
        label={t('configSections.subagents.archiveAfterMinutes')}
        tip="Idle time in minutes before a sub-agent session is automatically archived and cleaned up."
        placeholder={defaults.archiveAfterMinutes}
      />
      <NumberField
        row
        {...field('maxRetries')}
        label={t('configSections.subagents.maxRetries')}
        tip="Maximum number of retry attempts when a sub-agent LLM call fails. Applies to transient errors."
        placeholder={defaults.maxRetries}
        min={0}
        max={10}
      />
      <ModelField {...field('model')} />
    </OptionalSettings>
  )
}

/** Suggests the models of the first enabled provider. Users can type any other id. */
function ModelField({ value, onChange }: FieldBinding<string | undefined>) {
  const { t } = useTexts('agents')
  const { providers } = useProviders()
  const { models, loading } = useProviderModels(providers.find((provider) => provider.enabled)?.id)
  return (
    <Field
      row
      label={t('configSections.subagents.model')}
      tip="LLM model for sub-agents. Leave empty to inherit the parent agent's model."
    >
      {(control) => (
        <Combobox
          {...control}
          value={value ?? ''}
          onChange={onChange}
          options={models.map((model) => ({ value: model.id, label: model.name || model.id }))}
          placeholder={
            loading ? t('configSections.subagents.loadingModels') : t('configSections.subagents.inheritModel')
          }
        />
      )}
    </Field>
  )
}
