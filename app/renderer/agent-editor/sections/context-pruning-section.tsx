import type { ContextPruningConfig } from '@/agents/agent'
import { SwitchField, TextField } from '@/foundation/form/fields'
import { fieldsOf } from '@/foundation/form/fields-of'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { OptionalSettings } from './optional-settings'
import { FoldedSettings } from './settings-group'
import { useConfigDefaults } from './use-config-defaults'

interface ContextPruningSectionProps {
  enabled: boolean
  value: ContextPruningConfig
  onToggle: (enabled: boolean) => void
  onChange: (value: ContextPruningConfig) => void
}

/** When old results of tools are shortened and when they are dropped. */
export function ContextPruningSection({ enabled, value, onToggle, onChange }: ContextPruningSectionProps) {
  const { t } = useTexts('agents')
  const defaults = useConfigDefaults().agents.contextPruning
  const field = fieldsOf(value, onChange)
  const softTrim = fieldsOf(value.softTrim ?? {}, field('softTrim').onChange)
  const hardClear = fieldsOf(value.hardClear ?? {}, field('hardClear').onChange)
  return (
    <OptionalSettings
      title={t('configSections.pruning.title')}
      description={t('configSections.pruning.description')}
      enabled={enabled}
      onToggle={onToggle}
    >
      <NumberField
        row
        {...field('keepLastAssistants')}
        label={t('configSections.pruning.keepLastAssistants')}
        tip={t('configSections.pruning.keepLastAssistantsTip')}
        placeholder={defaults.keepLastAssistants}
      />
      <TextField
        row
        {...field('ttl')}
        label={t('configSections.pruning.ttl')}
        tip={t('configSections.pruning.ttlTip')}
        placeholder={defaults.ttl}
      />

      <FoldedSettings title={t('configSections.pruning.advanced')}>
        <NumberField
          row
          {...field('softTrimRatio')}
          label={t('configSections.pruning.softTrimRatio')}
          tip={t('configSections.pruning.softTrimRatioTip')}
          placeholder={defaults.softTrimRatio}
          step={0.05}
        />
        <NumberField
          row
          {...field('hardClearRatio')}
          label={t('configSections.pruning.hardClearRatio')}
          tip={t('configSections.pruning.hardClearRatioTip')}
          placeholder={defaults.hardClearRatio}
          step={0.05}
        />
        <NumberField
          row
          {...softTrim('maxChars')}
          label={t('configSections.pruning.maxChars')}
          tip={t('configSections.pruning.maxCharsTip')}
          placeholder={defaults.softTrim.maxChars}
        />
        <NumberField
          row
          {...softTrim('headChars')}
          label={t('configSections.pruning.headChars')}
          tip={t('configSections.pruning.headCharsTip')}
          placeholder={defaults.softTrim.headChars}
        />
        <NumberField
          row
          {...softTrim('tailChars')}
          label={t('configSections.pruning.tailChars')}
          tip={t('configSections.pruning.tailCharsTip')}
          placeholder={defaults.softTrim.tailChars}
        />

        <SwitchField
          {...hardClear('enabled')}
          value={value.hardClear?.enabled ?? true}
          label={t('configSections.pruning.hardClear')}
          tip={t('configSections.pruning.hardClearTip')}
        />
      </FoldedSettings>
    </OptionalSettings>
  )
}
