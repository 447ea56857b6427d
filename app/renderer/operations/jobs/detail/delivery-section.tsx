import { SelectField, SwitchField } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'
import type { CronDeliveryTarget, CronJob } from '../cron-job'
import type { CronJobEditValues } from '../form/job-values'
import { TargetFields } from '../form/target-fields'

interface CronDeliverySectionProps {
  job: CronJob
  edits: UseFormReturn<CronJobEditValues>
  targets: CronDeliveryTarget[]
  channels: string[]
}

export function CronDeliverySection({ job, edits, targets, channels }: CronDeliverySectionProps) {
  const { t } = useTexts('cron')
  const { deliver, deliverChannel } = edits.values
  return (
    <SettingsSection title={t('detail.delivery')} description={t('detail.deliveryDesc')}>
      <SwitchField
        {...edits.field('deliver')}
        onChange={(next) => edits.setValues(next ? { deliver: true } : { deliver: false, ...NO_TARGET })}
        label={t('detail.deliverToChannel')}
      />
      {deliver && (
        <div className="flex flex-col gap-4 py-4">
          <SelectField
            value="direct"
            onChange={() => edits.setValues(NO_TARGET)}
            label={t('detail.deliveryModeLabel')}
            choices={[{ value: 'direct', label: t('detail.deliveryModeDirect') }]}
          />
          <TargetFields
            channel={edits.field('deliverChannel')}
            to={edits.field('deliverTo')}
            targets={targets}
            channels={channels}
            tenantId={job.tenantId}
            currentTo={deliverChannel === job.deliverChannel ? job.deliverTo : ''}
          />
        </div>
      )}
      <SwitchField
        {...edits.field('wakeHeartbeat')}
        label={t('detail.wakeHeartbeat')}
        hint={t('detail.wakeHeartbeatDesc')}
      />
    </SettingsSection>
  )
}

/** Clears the delivery target, for example when another agent is selected: each agent has its own targets. */
export const NO_TARGET = { deliverChannel: '', deliverTo: '' }
