import { useId } from 'react'
import { getAllTimezoneOptions, zoneOf } from '@/foundation/format/time-zones'
import { useUiStore } from '@/foundation/session/ui-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Combobox } from '@/foundation/ui/combobox'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import { FormSection } from './form-section'
import type { FieldsProps } from './heartbeat-form-values'

/** The hours of the day in which the agent may run. */
export function ScheduleFields({ values, onChange, defaultZone }: FieldsProps & { defaultZone: string }) {
  const { t } = useTexts('agents')
  const id = useId()
  return (
    <FormSection title={t('heartbeat.config.schedule')} hint={t('heartbeat.config.scheduleHint')}>
      <div className="grid gap-4 sm:grid-cols-[1fr_1fr_1.5fr]">
        <FormField id={`${id}-from`} label={t('heartbeat.config.activeFrom')}>
          <Input
            id={`${id}-from`}
            placeholder="08:00"
            autoComplete="off"
            value={values.activeHoursStart}
            onChange={({ target }) => onChange({ activeHoursStart: target.value })}
          />
        </FormField>
        <FormField id={`${id}-until`} label={t('heartbeat.config.activeUntil')}>
          <Input
            id={`${id}-until`}
            placeholder="22:00"
            autoComplete="off"
            value={values.activeHoursEnd}
            onChange={({ target }) => onChange({ activeHoursEnd: target.value })}
          />
        </FormField>
        <FormField id={`${id}-zone`} label={t('heartbeat.config.timezone')}>
          <Combobox
            id={`${id}-zone`}
            placeholder={t('heartbeat.config.timezone')}
            value={values.timezone}
            onChange={(timezone) => onChange({ timezone })}
            // An empty value stands for whatever zone is the default.
            options={[{ value: '', label: defaultZone }, ...getAllTimezoneOptions()]}
          />
        </FormField>
      </div>
    </FormSection>
  )
}

/** The zone that the user prefers, else the computer's own. */
export function useDefaultZone(): string {
  const preference = useUiStore((state) => state.timezone)
  return zoneOf(preference) ?? Intl.DateTimeFormat().resolvedOptions().timeZone
}
