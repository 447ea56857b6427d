import { useTexts } from '@/foundation/texts/use-texts'
import type { MemoryConfig } from '../agent'
import { fieldsOf, NumberField, SwitchField } from './config-fields'
import { ConfigSection, FieldGrid } from './config-section'

interface MemorySectionProps {
  value: MemoryConfig
  onChange: (value: MemoryConfig) => void
}

/** How an agent searches its memory, and how summaries of conversations become part of it. */
export function MemorySection({ value, onChange }: MemorySectionProps) {
  const { t } = useTexts('agents')
  const field = fieldsOf(value, onChange)
  const dreaming = fieldsOf(value.dreaming ?? {}, field('dreaming').onChange)
  return (
    <ConfigSection title={t('configSections.memory.title')} description={t('configSections.memory.description')}>
      <SwitchField
        {...field('enabled')}
        byDefault
        label={t('configSections.memory.enabled')}
        tip={t('configSections.memory.enabledTip')}
      />
      <FieldGrid>
        <NumberField
          {...field('max_chunk_len')}
          label={t('configSections.memory.maxChunkLen')}
          tip={t('configSections.memory.maxChunkLenTip')}
          placeholder={1000}
        />
        <NumberField
          {...field('chunk_overlap')}
          label={t('configSections.memory.chunkOverlap')}
          tip={t('configSections.memory.chunkOverlapTip')}
          placeholder={200}
        />
        <NumberField
          {...field('max_results')}
          label={t('configSections.memory.maxResults')}
          tip={t('configSections.memory.maxResultsTip')}
          placeholder={6}
        />
        <NumberField
          {...field('min_score')}
          label={t('configSections.memory.minScore')}
          tip={t('configSections.memory.minScoreTip')}
          placeholder={0.35}
          step={0.01}
        />
        <NumberField
          {...field('vector_weight')}
          label={t('configSections.memory.vectorWeight')}
          tip={t('configSections.memory.vectorWeightTip')}
          placeholder={0.7}
          step={0.1}
        />
        <NumberField
          {...field('text_weight')}
          label={t('configSections.memory.textWeight')}
          tip={t('configSections.memory.textWeightTip')}
          placeholder={0.3}
          step={0.1}
        />
      </FieldGrid>
      <fieldset
        aria-label={t('configSections.dreaming.title')}
        className="flex flex-col gap-3.5 rounded-lg border border-border-strong border-dashed p-4"
      >
        <div>
          <h5 className="font-medium text-sm">{t('configSections.dreaming.title')}</h5>
          <p className="text-muted-foreground text-sm">{t('configSections.dreaming.description')}</p>
        </div>
        <SwitchField
          {...dreaming('enabled')}
          byDefault
          label={t('configSections.dreaming.enabled')}
          tip={t('configSections.dreaming.enabledTip')}
        />
        <FieldGrid>
          <NumberField
            {...dreaming('threshold')}
            label={t('configSections.dreaming.threshold')}
            tip={t('configSections.dreaming.thresholdTip')}
            placeholder={5}
          />
          <NumberField
            {...dreaming('debounce_ms')}
            label={t('configSections.dreaming.debounceMs')}
            tip={t('configSections.dreaming.debounceMsTip')}
            placeholder={600000}
          />
        </FieldGrid>
        <SwitchField
          {...dreaming('verbose_log')}
          label={t('configSections.dreaming.verboseLog')}
          tip={t('configSections.dreaming.verboseLogTip')}
        />
      </fieldset>
    </ConfigSection>
  )
}
