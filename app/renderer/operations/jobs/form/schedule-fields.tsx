import { Field, SelectField, TextField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import type { FieldBinding } from '@/foundation/form/use-form'
import { canonicalTimezone } from '@/foundation/format/zone-names'
import { useTimezoneOptions } from '@/foundation/hooks/use-timezone-options'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { ChoiceCard } from '@/foundation/ui/choice-card'
import { Combobox, type ComboboxOption } from '@/foundation/ui/combobox'
import {
  CRON_INTERVAL_UNITS,
  CRON_PRESETS,
  CRON_SCHEDULE_KINDS,
  type CronScheduleFields,
  cronExprFromPreset,
  SYSTEM_ZONE,
} from '../cron-schedule'
import { CRON_WEEKDAYS, cronSchedulePreview } from '../cron-texts'
import { useCronTexts } from '../use-cron-texts'

type Bindings = { [Name in keyof CronScheduleFields]: FieldBinding<CronScheduleFields[Name]> }

interface ScheduleFieldsProps {
  /** `form.field` or `edits.field`. */
  field: (name: keyof CronScheduleFields) => FieldBinding<unknown>
  /** Called when the user selects a one-time run. The suggested time may have passed since the form was opened. */
  onRunOnce?: () => void
  /** The values that the preview describes. */
  preview: CronScheduleFields
  /** The label for the server's time zone. */
  systemLabel: string
  zoneHint?: string
}

/** Selects when a job runs: the kind of schedule, and the fields for that kind. */
export function ScheduleFields({ field, onRunOnce, preview, systemLabel, zoneHint }: ScheduleFieldsProps) {
  const texts = useCronTexts()
  const { t } = texts
  const fields = bindAll(field)
  const kind = fields.scheduleKind.value
  const isCustom = kind === 'cron' && fields.cronPreset.value === 'custom'
  // Called here to load the time zones before the user selects a calendar schedule.
  const zones = useTimezoneOptions()
  return (
    <>
      <Field group label={t('create.scheduleType')}>
        {({ id }) => (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset would be announced with the same name twice
          <div role="group" aria-labelledby={`${id}-label`} className="grid gap-2 sm:grid-cols-3">
            {CRON_SCHEDULE_KINDS.map((one) => (
              <ChoiceCard
                key={one}
                title={t(KIND_TEXTS[one].title)}
                description={t(KIND_TEXTS[one].description)}
                chosen={kind === one}
                onChoose={() => {
                  if (one === 'at') onRunOnce?.()
                  fields.scheduleKind.onChange(one)
                }}
              />
            ))}
          </div>
        )}
      </Field>
      {kind === 'every' && <IntervalFields fields={fields} />}
      {kind === 'cron' && (
        <CalendarFields
          fields={fields}
          zones={[{ value: SYSTEM_ZONE, label: systemLabel }, ...zones]}
          zoneHint={zoneHint}
        />
      )}
      {kind === 'at' && (
        <TextField
          {...fields.atLocal}
          type="datetime-local"
          label={t('create.onceDateTime')}
          hint={t('create.onceDesc')}
          className="sm:w-fit"
        />
      )}
      <div className="wrap-anywhere rounded-md bg-muted px-3 py-2 text-sm">
        <p>
          <span className="text-muted-foreground">{t('create.schedulePreview')}:</span>{' '}
          {cronSchedulePreview(preview, systemLabel, texts)}
        </p>
        {isCustom && (
          <p>
            <span className="text-muted-foreground">{t('create.cronComputedExpression')}:</span>{' '}
            <code>{cronExprFromPreset(preview) || '-'}</code>
          </p>
        )}
      </div>
      <HiddenFieldError fields={fields} />
    </>
  )
}

const KIND_TEXTS = {
  every: { title: 'create.scheduleEveryTitle', description: 'create.scheduleEveryDescription' },
  cron: { title: 'create.scheduleCronTitle', description: 'create.scheduleCronDescription' },
  at: { title: 'create.scheduleAtTitle', description: 'create.scheduleAtDescription' },
} as const

/** Two fields are validated even while another kind of schedule hides them. This shows their errors. */
function HiddenFieldError({ fields }: { fields: Bindings }) {
  const { t } = useTexts('cron')
  const { scheduleKind, everyValue, timezone } = fields
  const error =
    scheduleKind.value !== 'every' && everyValue.error
      ? `${t('create.scheduleEveryTitle')}, ${t('create.intervalValue')}: ${everyValue.error}`
      : scheduleKind.value !== 'cron' && timezone.error
  if (!error) return null
  return (
    <Alert variant="destructive" data-error="">
      <AlertDescription>{error}</AlertDescription>
    </Alert>
  )
}

function IntervalFields({ fields }: { fields: Bindings }) {
  const { t } = useTexts('cron')
  return (
    <div className={PAIR}>
      <NumberField {...fields.everyValue} min={1} step="any" label={t('create.intervalValue')} />
      <SelectField
        {...fields.everyUnit}
        onChange={fields.everyUnit.onChange}
        label={t('create.intervalUnit')}
        choices={CRON_INTERVAL_UNITS.map((value) => ({ value, label: t(`create.unit.${value}`) }))}
      />
    </div>
  )
}

interface CalendarFieldsProps {
  fields: Bindings
  zones: ComboboxOption[]
  zoneHint?: string
}

function CalendarFields({ fields, zones, zoneHint }: CalendarFieldsProps) {
  const { t } = useTexts('cron')
  const preset = fields.cronPreset.value
  const hasTime = preset === 'daily' || preset === 'weekly' || preset === 'monthly'
  return (
    <div className={PAIR}>
      <SelectField
        {...fields.cronPreset}
        onChange={fields.cronPreset.onChange}
        label={t('create.cronModeLabel')}
        choices={CRON_PRESETS.map((value) => ({ value, label: t(PRESET_TEXTS[value]) }))}
      />
      {preset === 'weekly' && (
        <SelectField
          {...fields.cronDayOfWeek}
          label={t('create.cronWeekdayLabel')}
          choices={CRON_WEEKDAYS.map(({ value, text }) => ({ value, label: t(text) }))}
        />
      )}
      {preset === 'monthly' && (
        <NumberField {...fields.cronDayOfMonth} min={1} max={31} label={t('create.cronDayOfMonthLabel')} />
      )}
      {hasTime && <TextField {...fields.cronTime} type="time" label={t('create.cronTimeLabel')} />}
      {preset === 'custom' && (
        <TextField
          {...fields.cronExpr}
          code
          label={t('create.cronExpression')}
          placeholder="0 7 * * *"
          hint={t('create.cronHint')}
        />
      )}
      <Field name="timezone" error={fields.timezone.error} label={t('create.timezoneLabel')} hint={zoneHint}>
        {(control) => (
          <Combobox
            {...control}
            value={canonicalTimezone(fields.timezone.value)}
            onChange={fields.timezone.onChange}
            options={zones}
            placeholder={t('create.timezoneLabel')}
          />
        )}
      </Field>
    </div>
  )
}

const PRESET_TEXTS = {
  hourly: 'create.cronPresetHourly',
  daily: 'create.cronPresetDaily',
  weekly: 'create.cronPresetWeekly',
  monthly: 'create.cronPresetMonthly',
  custom: 'create.cronPresetCustom',
} as const

const PAIR = 'grid gap-4 sm:grid-cols-2'

const NAMES = [
  'scheduleKind',
  'everyValue',
  'everyUnit',
  'cronPreset',
  'cronExpr',
  'cronTime',
  'cronDayOfWeek',
  'cronDayOfMonth',
  'atLocal',
  'timezone',
] as const satisfies (keyof CronScheduleFields)[]

function bindAll(field: ScheduleFieldsProps['field']): Bindings {
  return Object.fromEntries(NAMES.map((name) => [name, field(name)])) as unknown as Bindings
}
