import { useState } from 'react'
import { useAgentLabel } from '@/agents/use-agent-label'
import { SwitchField, TextAreaField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { type UseFormReturn, useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'
import type { CronJobInput } from '../cron-job'
import { type CronScheduleFields, defaultRunAtLocal, SYSTEM_ZONE } from '../cron-schedule'
import { cronSchedulePreview } from '../cron-texts'
import { useDeliveryTargets } from '../use-cron-runs'
import { useCronTexts } from '../use-cron-texts'
import { AgentField } from './agent-field'
import { cronJobFormSchema } from './job-form-schema'
import { type CronJobFormValues, cronJobFormDefaults, cronJobInputFromForm, cronSlugFromName } from './job-values'
import { ScheduleFields } from './schedule-fields'
import { TargetFields } from './target-fields'

interface CreateJobFormProps {
  onSubmit: (input: CronJobInput) => Promise<unknown>
  onClose: () => void
}

export function CreateJobForm({ onSubmit, onClose }: CreateJobFormProps) {
  const { t } = useTexts('cron')
  const [defaults] = useState(cronJobFormDefaults)
  const form = useForm(cronJobFormSchema, defaults, { validateOnChange: true })
  const { values } = form
  const { targets, channels } = useDeliveryTargets(values.agentId.trim(), values.deliver ? 'direct' : 'none')
  const systemLabel = t('create.systemTimezone')
  const preview = withDefaults(values)

  return (
    <Form
      form={form}
      onSubmit={(checked) => onSubmit(cronJobInputFromForm(checked, targets))}
      onSaved={onClose}
      className="flex min-w-0 flex-col gap-5"
    >
      <NameFields form={form} />
      <TextAreaField
        {...form.field('message')}
        rows={5}
        label={t('create.requestLabel')}
        placeholder={t('create.requestPlaceholder')}
        hint={t('create.agentModeHint')}
      />
      <AgentField {...form.field('agentId')} />
      <SettingsSection layout="fields">
        <ScheduleFields field={form.field} preview={preview} systemLabel={systemLabel} />
      </SettingsSection>
      <SettingsSection title={t('create.deliveryTitle')} description={t('create.deliveryDescription')}>
        <SwitchField
          {...form.field('deliver')}
          label={t('create.deliverToggle')}
          hint={t('create.deliverToggleHint')}
        />
        {values.deliver && (
          <div className="py-4">
            <TargetFields
              channel={form.field('deliverChannel')}
              to={form.field('deliverTo')}
              targets={targets}
              channels={channels}
            />
          </div>
        )}
        <SwitchField
          {...form.field('wakeHeartbeat')}
          label={t('detail.wakeHeartbeat')}
          hint={t('detail.wakeHeartbeatDesc')}
        />
      </SettingsSection>
      <Summary values={values} preview={preview} systemLabel={systemLabel} />
      <FormFooter isSaving={form.isSaving} onCancel={onClose} label={t('create.submit')} />
    </Form>
  )
}

interface PartProps {
  form: UseFormReturn<CronJobFormValues>
}

/** Derives the slug from the display name until the user edits the slug. */
function NameFields({ form }: PartProps) {
  const { t } = useTexts('cron')
  const name = form.field('name')
  const displayName = form.field('displayName')

  function rename(next: string) {
    const follows = name.value === cronSlugFromName(displayName.value)
    displayName.onChange(next)
    if (follows) name.onChange(cronSlugFromName(next))
  }

  return (
    <>
      <TextField
        {...displayName}
        onChange={rename}
        label={t('create.displayName')}
        placeholder={t('create.displayNamePlaceholder')}
        hint={t('create.displayNameHint')}
      />
      <TextField
        {...name}
        code
        onBlur={() => name.onChange(cronSlugFromName(name.value))}
        label={t('create.slugLabel')}
        placeholder={t('create.namePlaceholder')}
        hint={t('create.slugHint')}
      />
    </>
  )
}

interface SummaryProps {
  values: CronJobFormValues
  preview: CronScheduleFields
  systemLabel: string
}

function Summary({ values, preview, systemLabel }: SummaryProps) {
  const texts = useCronTexts()
  const { t } = texts
  const agentLabel = useAgentLabel()
  const none = t('create.noneSelected')
  const { deliver, deliverChannel, deliverTo } = values
  const lines = [
    [t('create.summaryExecution'), t('create.agentTurn')],
    [t('create.displayName'), values.displayName.trim() || none],
    [t('create.slugLabel'), values.name.trim() || none],
    [t('create.summaryAgent'), agentLabel(values.agentId) ?? none],
    [t('create.summarySchedule'), cronSchedulePreview(preview, systemLabel, texts)],
    [
      t('create.summaryDelivery'),
      deliver ? [deliverChannel || none, deliverTo].filter(Boolean).join(' → ') : t('create.summaryNoDelivery'),
    ],
  ]
  return (
    <SettingsSection title={t('create.summaryTitle')} layout="fields">
      <dl className="flex flex-col gap-1 text-sm">
        {lines.map(([label, value]) => (
          <div key={label} className="flex gap-1.5">
            <dt className="shrink-0 text-muted-foreground">{label}:</dt>
            <dd className="wrap-anywhere min-w-0">{value}</dd>
          </div>
        ))}
      </dl>
    </SettingsSection>
  )
}

/** Replaces empty fields by their defaults, so that the preview doesn't disappear while the user edits a field. */
function withDefaults(values: CronScheduleFields): CronScheduleFields {
  return {
    ...values,
    everyValue: values.everyValue ?? 1,
    cronTime: values.cronTime || '07:00',
    cronDayOfWeek: values.cronDayOfWeek || '1',
    cronDayOfMonth: values.cronDayOfMonth ?? 1,
    atLocal: values.atLocal || defaultRunAtLocal(),
    timezone: values.timezone || SYSTEM_ZONE,
  }
}
