import { useChannels } from '@/channels/use-channels'
import { SelectField, TextField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'
import type { HeartbeatFieldsProps } from './heartbeat-form-values'
import { useHeartbeatTargets } from './use-heartbeat'

interface DeliveryFieldsProps extends HeartbeatFieldsProps {
  agentId: string
  tenantId?: string
}

/** Selects the channel and the chat for the results. If the backend knows none, the user types them. */
export function DeliveryFields({ form, agentId, tenantId }: DeliveryFieldsProps) {
  const { t } = useTexts('agents')
  const { channelNames } = useChannels(tenantId)
  const channel = form.field('channel')
  const chat = { ...form.field('chatId'), row: true, label: t('heartbeat.config.chatId') }
  const chats = useHeartbeatTargets(agentId)
    .filter((target) => target.channel === channel.value)
    .map(({ chatId, title }) => ({ value: chatId, label: title ? `${title} (${chatId})` : chatId }))

  function pickChannel(name: string) {
    channel.onChange(name)
    chat.onChange('')
  }

  return (
    <SettingsSection title={t('heartbeat.config.delivery')}>
      {channelNames.length ? (
        <SelectField
          {...channel}
          onChange={pickChannel}
          row
          label={t('heartbeat.config.channel')}
          placeholder={t('heartbeat.config.selectChannel')}
          noneLabel={t('heartbeat.config.noDelivery')}
          choices={channelNames}
        />
      ) : (
        <TextField {...channel} row spellCheck={false} label={t('heartbeat.config.channel')} placeholder="telegram" />
      )}
      {channel.value && chats.length ? (
        <SelectField
          {...chat}
          placeholder={t('heartbeat.config.selectChat')}
          noneLabel={t('heartbeat.config.noDelivery')}
          choices={chats}
        />
      ) : (
        <TextField
          {...chat}
          spellCheck={false}
          disabled={!channel.value}
          placeholder={channel.value ? '-100123456789' : t('heartbeat.config.selectChannelFirst')}
        />
      )}
    </SettingsSection>
  )
}
