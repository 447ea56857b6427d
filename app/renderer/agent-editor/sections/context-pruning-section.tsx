import type { ContextPruningConfig } from '@/agents/agent'
import { bindFields } from '@/foundation/form/bind-fields'
import { SwitchField, TextField } from '@/foundation/form/fields'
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

/** When old tool results are shortened and when they are removed. */
export function ContextPruningSection({ enabled, value, onToggle, onChange }: ContextPruningSectionProps) {
  const { t } = useTexts('agents')
  const defaults = useConfigDefaults().agents.contextPruning
  const field = bindFields(value, onChange)
  const softTrim = bindFields(value.softTrim ?? {}, field('softTrim').onChange)
  const hardClear = bindFields(value.hardClear ?? {}, field('hardClear').onChange)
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
        tip="Number of recent assistant turns whose tool results are always kept intact, never pruned."
        placeholder={defaults.keepLastAssistants}
      />
      <TextField
        row
        {...field('ttl')}
        code
        label={t('configSections.pruning.ttl')}
        tip={
          'Prompt cache TTL. Pruning is skipped while the cache is live, preserving cache hits. Write a duration such as "5m" or "30s". Default: 5m.'
        }
        placeholder={defaults.ttl}
      />

      <FoldedSettings title={t('configSections.pruning.advanced')}>
        <NumberField
          row
          {...field('softTrimRatio')}
          label={t('configSections.pruning.softTrimRatio')}
          tip="Context usage ratio (0-1) at which soft trimming begins. E.g. 0.3 means trimming starts when context is 30% full."
          placeholder={defaults.softTrimRatio}
          step={0.05}
        />
        <NumberField
          row
          {...field('hardClearRatio')}
          label={t('configSections.pruning.hardClearRatio')}
          tip="Context usage ratio (0-1) at which hard clearing kicks in. E.g. 0.5 means full clearing at 50% context usage."
          placeholder={defaults.hardClearRatio}
          step={0.05}
        />
        <NumberField
          row
          {...softTrim('maxChars')}
          label={t('configSections.pruning.maxChars')}
          tip="Tool results longer than this will be soft-trimmed, keeping only head and tail portions."
          placeholder={defaults.softTrim.maxChars}
        />
        <NumberField
          row
          {...softTrim('headChars')}
          label={t('configSections.pruning.headChars')}
          tip="Number of characters to keep from the beginning of a trimmed tool result."
          placeholder={defaults.softTrim.headChars}
        />
        <NumberField
          row
          {...softTrim('tailChars')}
          label={t('configSections.pruning.tailChars')}
          tip="Number of characters to keep from the end of a trimmed tool result."
          placeholder={defaults.softTrim.tailChars}
        />

        <SwitchField
          {...hardClear('enabled')}
          value={value.hardClear?.enabled ?? true}
          label={t('configSections.pruning.hardClear')}
          tip="When enabled, old tool results beyond the hard clear ratio are replaced entirely with placeholder text."
        />
      </FoldedSettings>
    </OptionalSettings>
  )
}
