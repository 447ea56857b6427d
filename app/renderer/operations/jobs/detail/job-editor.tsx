import { SwitchField, TextAreaField, TextField } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { StickySaveBar } from '@/foundation/ui/sticky-save-bar'
import type { CronDeliveryTarget, CronJob } from '../cron-job'
import { withLegacyDeliveryTarget } from '../form/delivery'
import type { CronJobEditValues } from '../form/job-values'
import { ScheduleFields } from '../form/schedule-fields'
import { MAX_NAME_LENGTH } from '../use-cron-job-changes'
import { useDeliveryTargets } from '../use-cron-runs'
import { AgentAndStatusSection } from './agent-and-status-section'
import { CronDeliverySection } from './delivery-section'

interface CronJobEditorProps {
  job: CronJob
  edits: UseFormReturn<CronJobEditValues>
  onRunOnce: () => void
  /** Receives the known delivery targets. */
  onSave: (targets: CronDeliveryTarget[]) => Promise<unknown>
}

/** All settings of a job, saved together. Unsaved edits are kept when the job is refetched. */
export function CronJobEditor({ job, edits, onRunOnce, onSave }: CronJobEditorProps) {
  const { t } = useTexts('cron')
  const { values } = edits
  useUnsavedWarning(edits.isDirty, { isSaving: edits.isSaving })

  const known = useDeliveryTargets(values.agentId.trim() || job.agentId || '', values.deliver ? 'direct' : 'none')
  const targets = withLegacyDeliveryTarget(job, known.targets)
  const channels = known.channels.length > 0 ? [...known.channels, ...targets.map(({ channel }) => channel)] : []

  return (
    <div className="flex flex-col gap-8">
      <SettingsSection layout="fields">
        <TextField
          {...edits.field('displayName')}
          maxLength={MAX_NAME_LENGTH}
          label={t('create.displayName')}
          placeholder={t('create.displayNamePlaceholder')}
          hint={t('create.displayNameHint')}
        />
        <TextField
          value={job.name}
          onChange={() => {}}
          readOnly
          code
          label={t('create.slugLabel')}
          hint={t('detail.slugReadonlyHint')}
        />
      </SettingsSection>
      <SettingsSection title={t('detail.schedule')} layout="fields">
        <ScheduleFields
          field={edits.field}
          onRunOnce={onRunOnce}
          preview={values}
          systemLabel={t('detail.systemDefaultTimezone')}
          zoneHint={t('detail.timezoneDesc')}
        />
      </SettingsSection>
      <SettingsSection layout="fields">
        <TextAreaField
          {...edits.field('message')}
          rows={6}
          label={t('detail.messageSection')}
          placeholder={t('create.messagePlaceholder')}
        />
      </SettingsSection>
      <CronDeliverySection job={job} edits={edits} targets={targets} channels={channels} />
      <AgentAndStatusSection job={job} edits={edits} />
      <SettingsSection title={t('detail.lifecycle')}>
        <SwitchField
          {...edits.field('deleteAfterRun')}
          label={t('detail.deleteAfterRun')}
          hint={t('detail.deleteAfterRunDesc')}
        />
        <SwitchField {...edits.field('stateless')} label={t('stateless')} hint={t('statelessHelp')} />
      </SettingsSection>
      <StickySaveBar
        unsaved={[...new Set(edits.dirtyFields.map((name) => t(FIELD_NAMES[name])))]}
        saveFailed={edits.saveFailed}
        saving={edits.isSaving}
        disabled={!edits.isDirty}
        onSave={() => onSave(targets)}
      />
    </div>
  )
}

const FIELD_NAMES = {
  displayName: 'create.displayName',
  scheduleKind: 'detail.schedule',
  everyValue: 'detail.schedule',
  everyUnit: 'detail.schedule',
  cronPreset: 'detail.schedule',
  cronExpr: 'detail.schedule',
  cronTime: 'detail.schedule',
  cronDayOfWeek: 'detail.schedule',
  cronDayOfMonth: 'detail.schedule',
  atLocal: 'detail.schedule',
  timezone: 'create.timezoneLabel',
  message: 'detail.messageSection',
  deliver: 'detail.delivery',
  deliverChannel: 'detail.delivery',
  deliverTo: 'detail.delivery',
  wakeHeartbeat: 'detail.wakeHeartbeat',
  agentId: 'create.agentLabel',
  enabled: 'columns.enabled',
  deleteAfterRun: 'detail.deleteAfterRun',
  stateless: 'stateless',
} as const satisfies Record<keyof CronJobEditValues, string>
