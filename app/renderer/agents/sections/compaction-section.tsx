import { useTexts } from '@/foundation/texts/use-texts'
import type { CompactionConfig } from '../agent'
import { fieldsOf, NumberField, SwitchField } from './config-fields'
import { ConfigSection, FieldGrid } from './config-section'

interface CompactionSectionProps {
  value: CompactionConfig
  onChange: (value: CompactionConfig) => void
}

/** When a long conversation is replaced by its summary, and what stays. */
export function CompactionSection({ value, onChange }: CompactionSectionProps) {
  const { t } = useTexts('agents')
  const field = fieldsOf(value, onChange)
  const memoryFlush = fieldsOf(value.memoryFlush ?? {}, field('memoryFlush').onChange)
  return (
    <ConfigSection
      title={t('configSections.compaction.title')}
      description={t('configSections.compaction.description')}
    >
      <FieldGrid>
        <NumberField
          {...field('maxHistoryShare')}
          label={t('configSections.compaction.maxHistoryShare')}
          tip={t('configSections.compaction.maxHistoryShareTip')}
          placeholder={0.85}
          step={0.05}
        />
        <NumberField
          {...field('keepLastMessages')}
          label={t('configSections.compaction.keepLastMessages')}
          tip={t('configSections.compaction.keepLastMessagesTip')}
          placeholder={4}
        />
      </FieldGrid>
      <SwitchField
        {...memoryFlush('enabled')}
        byDefault
        label={t('configSections.compaction.memoryFlush')}
        tip={t('configSections.compaction.memoryFlushTip')}
      />
    </ConfigSection>
  )
}
