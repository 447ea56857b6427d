import { SwitchField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { Disclosure } from '@/foundation/ui/disclosure'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { type HeartbeatFieldsProps, MIN_INTERVAL, raiseToMinimum } from './heartbeat-form-values'

/** Whether the agent runs automatically, and how often. */
export function IntervalFields({ form }: HeartbeatFieldsProps) {
  const { t } = useTexts('agents')
  return (
    <SettingsSection>
      <SwitchField
        {...form.field('enabled')}
        label={t('heartbeat.config.enabled')}
        hint={t('heartbeat.config.enabledDesc')}
      />
      <NumberField
        {...form.field('intervalMin')}
        row
        min={MIN_INTERVAL}
        label={t('heartbeat.config.interval')}
        unit={t('heartbeat.config.min')}
        // Not while typing: 30 begins with a 3, which is below the minimum.
        onBlur={() => form.setValue('intervalMin', raiseToMinimum(form.values.intervalMin))}
      />
    </SettingsSection>
  )
}

/** Limits and options that rarely change. */
export function AdvancedFields({ form }: HeartbeatFieldsProps) {
  const { t } = useTexts('agents')
  return (
    <Disclosure label={t('heartbeat.config.advanced')}>
      <SettingsSection>
        <NumberField
          {...form.field('ackMaxChars')}
          row
          min={0}
          label={t('heartbeat.config.ackMaxChars')}
          hint={t('heartbeat.config.ackMaxCharsHint')}
        />
        <NumberField
          {...form.field('maxRetries')}
          row
          min={0}
          max={10}
          label={t('heartbeat.config.maxRetries')}
          hint={t('heartbeat.config.maxRetriesHint')}
        />
        <SwitchField
          {...form.field('isolatedSession')}
          label={t('heartbeat.config.isolatedSession')}
          hint={t('heartbeat.config.isolatedSessionDesc')}
        />
        <SwitchField
          {...form.field('lightContext')}
          label={t('heartbeat.config.lightContext')}
          hint={t('heartbeat.config.lightContextDesc')}
        />
      </SettingsSection>
    </Disclosure>
  )
}
