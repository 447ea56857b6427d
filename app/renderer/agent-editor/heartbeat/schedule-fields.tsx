import { Field, TextField } from '@/foundation/form/fields'
import { resolveTimezone } from '@/foundation/format/time-zones'
import { canonicalTimezone, deviceTimezone } from '@/foundation/format/zone-names'
import { useTimezoneOptions } from '@/foundation/hooks/use-timezone-options'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Combobox } from '@/foundation/ui/combobox'
import { SettingsSection } from '@/foundation/ui/settings-row'
import type { HeartbeatFieldsProps } from './heartbeat-form-values'

/** The hours of the day in which the agent may run. */
export function ScheduleFields({ form, defaultZone }: HeartbeatFieldsProps & { defaultZone: string }) {
  const { t } = useTexts('agents')
  const zones = useTimezoneOptions()
  const { value: zone, onChange: setZone, error } = form.field('timezone')
  return (
    <SettingsSection title={t('heartbeat.config.schedule')} description={t('heartbeat.config.scheduleHint')}>
      <TextField
        {...form.field('activeHoursStart')}
        spellCheck={false}
        row
        label={t('heartbeat.config.activeFrom')}
        placeholder="08:00"
      />
      <TextField
        {...form.field('activeHoursEnd')}
        spellCheck={false}
        row
        label={t('heartbeat.config.activeUntil')}
        placeholder="22:00"
      />
      <Field row label={t('heartbeat.config.timezone')} error={error}>
        {(control) => (
          <Combobox
            {...control}
            placeholder={t('heartbeat.config.timezone')}
            value={canonicalTimezone(zone)}
            onChange={setZone}
            // An empty value means the default time zone.
            options={[{ value: '', label: defaultZone }, ...zones]}
          />
        )}
      </Field>
    </SettingsSection>
  )
}

/** The time zone in the user's preferences, otherwise that of the device. */
export function useDefaultZone(): string {
  const preference = useUiStore((state) => state.timezone)
  return resolveTimezone(preference) ?? deviceTimezone()
}
