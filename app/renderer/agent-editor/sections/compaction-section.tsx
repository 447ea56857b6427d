import type { CompactionConfig } from '@/agents/agent'
import { bindFields } from '@/foundation/form/bind-fields'
import { SwitchField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'

interface CompactionSectionProps {
  value: CompactionConfig
  onChange: (value: CompactionConfig) => void
}

/** When a long conversation is replaced by its summary, and which messages are kept. */
export function CompactionSection({ value, onChange }: CompactionSectionProps) {
  const { t } = useTexts('agents')
  const field = bindFields(value, onChange)
  const memoryFlush = bindFields(value.memoryFlush ?? {}, field('memoryFlush').onChange)
  return (
    <SettingsSection
      title={t('configSections.compaction.title')}
      description={t('configSections.compaction.description')}
    >
      <NumberField
        row
        {...field('maxHistoryShare')}
        label={t('configSections.compaction.maxHistoryShare')}
        tip={t('configSections.compaction.maxHistoryShareTip')}
        placeholder={0.85}
        step={0.05}
      />
      <NumberField
        row
        {...field('keepLastMessages')}
        label={t('configSections.compaction.keepLastMessages')}
        tip={t('configSections.compaction.keepLastMessagesTip')}
        placeholder={4}
      />

      <SwitchField
        {...memoryFlush('enabled')}
        value={value.memoryFlush?.enabled ?? true}
        label={t('configSections.compaction.memoryFlush')}
        tip={t('configSections.compaction.memoryFlushTip')}
      />
    </SettingsSection>
  )
}
