import { useChannels } from '@/channels/use-channels'
import { Field, SelectField } from '@/foundation/form/fields'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Combobox } from '@/foundation/ui/combobox'
import type { CronDeliveryTarget } from '../cron-job'
import { deliveryTargetOptions, withDashboardChannels } from './delivery'

interface TargetFieldsProps {
  channel: FieldBinding<string>
  to: FieldBinding<string>
  targets: readonly CronDeliveryTarget[]
  /** The channels that the server lists for the agent. If empty, the workspace's channels are offered. */
  channels: readonly string[]
  tenantId?: string
  /** The stored target on this channel. It is offered even if the server no longer lists it. */
  currentTo?: string
}

/** Selects the destination of a job's output: a channel, and a known or custom chat on it. */
export function TargetFields({ channel, to, targets, channels, tenantId, currentTo = '' }: TargetFieldsProps) {
  const { t } = useTexts('cron')
  const { channelNames } = useChannels(tenantId)
  const names = channels.length > 0 ? channels : channelNames
  const hasChannel = channel.value !== ''
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <SelectField
        {...channel}
        onChange={(name) => {
          channel.onChange(name)
          // `onChange` marks the field as edited. An untouched field would then show that it is required.
          if (to.value) to.onChange('')
        }}
        label={t('detail.channelLabel')}
        placeholder={t('detail.channelPlaceholder')}
        noneLabel={t('detail.channelPlaceholder')}
        choices={withDashboardChannels(hasChannel ? [...names, channel.value] : names)}
      />
      <Field
        name={to.name}
        error={to.error}
        disabled={!hasChannel}
        label={t('detail.toLabel')}
        hint={hasChannel && t('detail.directTargetHelp')}
      >
        {(control) => (
          <Combobox
            {...control}
            value={to.value}
            onChange={to.onChange}
            options={deliveryTargetOptions(channel.value, currentTo, targets, t)}
            placeholder={t(hasChannel ? 'detail.searchDeliveryTargetPlaceholder' : 'detail.selectChannelFirst')}
            customLabel={t('detail.useCustomDeliveryTarget')}
          />
        )}
      </Field>
    </div>
  )
}
