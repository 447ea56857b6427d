import { useTexts } from '@/foundation/texts/use-texts'
import { Disclosure } from '@/foundation/ui/disclosure'
import type { ContextPruningConfig } from '../agent'
import { fieldsOf, NumberField, SwitchField, TextField } from './config-fields'
import { ConfigSection, FieldGrid } from './config-section'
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
    <ConfigSection
      title={t('configSections.pruning.title')}
      description={t('configSections.pruning.description')}
      enabled={enabled}
      onToggle={onToggle}
    >
      <FieldGrid>
        <NumberField
          {...field('keepLastAssistants')}
          label={t('configSections.pruning.keepLastAssistants')}
          tip="Number of recent assistant turns whose tool results are always kept intact, never pruned."
          placeholder={defaults.keepLastAssistants}
        />
        <TextField
          {...field('ttl')}
          label={t('configSections.pruning.ttl')}
          tip={
            'Prompt cache TTL. Pruning is skipped while the cache is live, preserving cache hits. Write a duration such as "5m" or "30s". Default: 5m.'
          }
          placeholder={defaults.ttl}
        />
      </FieldGrid>
      <Disclosure label={t('configSections.pruning.advanced')}>
        <div className="flex flex-col gap-3.5 border-border border-l-2 pl-4">
          <FieldGrid>
            <NumberField
              {...field('softTrimRatio')}
              label={t('configSections.pruning.softTrimRatio')}
              tip="Context usage ratio (0-1) at which soft trimming begins. E.g. 0.3 means trimming starts when context is 30% full."
              placeholder={defaults.softTrimRatio}
              step={0.05}
            />
            <NumberField
              {...field('hardClearRatio')}
              label={t('configSections.pruning.hardClearRatio')}
              tip="Context usage ratio (0-1) at which hard clearing kicks in. E.g. 0.5 means full clearing at 50% context usage."
              placeholder={defaults.hardClearRatio}
              step={0.05}
            />
            <NumberField
              {...softTrim('maxChars')}
              label={t('configSections.pruning.maxChars')}
              tip="Tool results longer than this will be soft-trimmed, keeping only head and tail portions."
              placeholder={defaults.softTrim.maxChars}
            />
            <NumberField
              {...softTrim('headChars')}
              label={t('configSections.pruning.headChars')}
              tip="Number of characters to keep from the beginning of a trimmed tool result."
              placeholder={defaults.softTrim.headChars}
            />
            <NumberField
              {...softTrim('tailChars')}
              label={t('configSections.pruning.tailChars')}
              tip="Number of characters to keep from the end of a trimmed tool result."
              placeholder={defaults.softTrim.tailChars}
            />
          </FieldGrid>
          <SwitchField
            {...hardClear('enabled')}
            byDefault
            label={t('configSections.pruning.hardClear')}
            tip="When enabled, old tool results beyond the hard clear ratio are replaced entirely with placeholder text."
          />
        </div>
      </Disclosure>
    </ConfigSection>
  )
}
