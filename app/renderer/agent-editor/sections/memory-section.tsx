import type { MemoryConfig } from '@/agents/agent'
import { bindFields } from '@/foundation/form/bind-fields'
import { SwitchField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { SettingsGroup } from './settings-group'

interface MemorySectionProps {
  value: MemoryConfig
  onChange: (value: MemoryConfig) => void
}

/** How an agent searches its memory, and how summaries of conversations are added to it. */
export function MemorySection({ value, onChange }: MemorySectionProps) {
  const { t } = useTexts('agents')
  const field = bindFields(value, onChange)
  const dreaming = bindFields(value.dreaming ?? {}, field('dreaming').onChange)
  return (
    <SettingsSection title={t('configSections.memory.title')} description={t('configSections.memory.description')}>
      <SwitchField
        {...field('enabled')}
        value={value.enabled ?? true}
        label={t('configSections.memory.enabled')}
        tip={t('configSections.memory.enabledTip')}
      />

      <NumberField
        row
        {...field('max_chunk_len')}
        label={t('configSections.memory.maxChunkLen')}
        tip={t('configSections.memory.maxChunkLenTip')}
        placeholder={1000}
      />
      <NumberField
        row
        {...field('chunk_overlap')}
        label={t('configSections.memory.chunkOverlap')}
        tip={t('configSections.memory.chunkOverlapTip')}
        placeholder={200}
      />
      <NumberField
        row
        {...field('max_results')}
        label={t('configSections.memory.maxResults')}
        tip={t('configSections.memory.maxResultsTip')}
        placeholder={6}
      />
      <NumberField
        row
        {...field('min_score')}
        label={t('configSections.memory.minScore')}
        tip={t('configSections.memory.minScoreTip')}
        placeholder={0.35}
        step={0.01}
      />
      <NumberField
        row
        {...field('vector_weight')}
        label={t('configSections.memory.vectorWeight')}
        tip={t('configSections.memory.vectorWeightTip')}
        placeholder={0.7}
        step={0.1}
      />
      <NumberField
        row
        {...field('text_weight')}
        label={t('configSections.memory.textWeight')}
        tip={t('configSections.memory.textWeightTip')}
        placeholder={0.3}
        step={0.1}
      />

      <SettingsGroup title={t('configSections.dreaming.title')} description={t('configSections.dreaming.description')}>
        <SwitchField
          {...dreaming('enabled')}
          value={value.dreaming?.enabled ?? true}
          label={t('configSections.dreaming.enabled')}
          tip={t('configSections.dreaming.enabledTip')}
        />

        <NumberField
          row
          {...dreaming('threshold')}
          label={t('configSections.dreaming.threshold')}
          tip={t('configSections.dreaming.thresholdTip')}
          placeholder={5}
        />
        <NumberField
          row
          {...dreaming('debounce_ms')}
          label={t('configSections.dreaming.debounceMs')}
          tip={t('configSections.dreaming.debounceMsTip')}
          placeholder={600000}
        />

        <SwitchField
          {...dreaming('verbose_log')}
          label={t('configSections.dreaming.verboseLog')}
          tip={t('configSections.dreaming.verboseLogTip')}
        />
      </SettingsGroup>
    </SettingsSection>
  )
}
