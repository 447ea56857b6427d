import { useQuery } from '@tanstack/react-query'
import { useId } from 'react'
import { useChannels } from '@/channels/use-channels'
import { useTexts } from '@/foundation/texts/use-texts'
import { FormField } from '@/foundation/ui/form-field'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { FormSection } from './form-section'
import type { FieldsProps } from './heartbeat-form-values'
import type { HeartbeatTarget } from './use-heartbeat'

interface DeliveryFieldsProps extends FieldsProps {
  fetchTargets: () => Promise<HeartbeatTarget[]>
  tenantId?: string
}

/** Where the results go: picked where the backend knows channels and chats, else typed. */
export function DeliveryFields({ values, onChange, fetchTargets, tenantId }: DeliveryFieldsProps) {
  const { t } = useTexts('agents')
  const id = useId()
  const { channelNames } = useChannels(tenantId)
  const { data: targets = [] } = useQuery({
    queryKey: ['heartbeat-targets', id],
    queryFn: () =>
      fetchTargets().catch((error) => {
        console.error('[HeartbeatConfig] fetch targets failed:', error)
        return []
      }),
  })
  const chats = targets
    .filter(({ channel }) => channel === values.channel)
    .map(({ chatId, title }) => ({ value: chatId, label: title ? `${title} (${chatId})` : chatId }))

  return (
    <FormSection title={t('heartbeat.config.delivery')}>
      <div className="grid gap-4 sm:grid-cols-2">
        <FormField id={`${id}-channel`} label={t('heartbeat.config.channel')}>
          {channelNames.length ? (
            <PickList
              id={`${id}-channel`}
              placeholder={t('heartbeat.config.selectChannel')}
              value={values.channel}
              onChange={(channel) => onChange({ channel, chatId: '' })}
              choices={channelNames.map((name) => ({ value: name, label: name }))}
            />
          ) : (
            <Input
              id={`${id}-channel`}
              placeholder="telegram"
              value={values.channel}
              onChange={({ target }) => onChange({ channel: target.value })}
            />
          )}
        </FormField>
        <FormField id={`${id}-chat`} label={t('heartbeat.config.chatId')}>
          {values.channel && chats.length ? (
            <PickList
              id={`${id}-chat`}
              placeholder={t('heartbeat.config.selectChat')}
              value={values.chatId}
              onChange={(chatId) => onChange({ chatId })}
              choices={chats}
            />
          ) : (
            <Input
              id={`${id}-chat`}
              placeholder={values.channel ? '-100123456789' : t('heartbeat.config.selectChannelFirst')}
              disabled={!values.channel}
              value={values.chatId}
              onChange={({ target }) => onChange({ chatId: target.value })}
            />
          )}
        </FormField>
      </div>
    </FormSection>
  )
}

interface PickListProps {
  id: string
  placeholder: string
  value: string
  onChange: (value: string) => void
  choices: { value: string; label: string }[]
}

/** Its first entry takes the choice back. */
function PickList({ id, placeholder, value, onChange, choices }: PickListProps) {
  const { t } = useTexts('agents')
  return (
    <Select value={value} onValueChange={(chosen) => onChange(chosen === NONE ? '' : chosen)}>
      <SelectTrigger id={id}>
        <SelectValue placeholder={placeholder} />
      </SelectTrigger>
      <SelectContent>
        <SelectItem value={NONE}>{t('heartbeat.config.noDelivery')}</SelectItem>
        {choices.map((choice) => (
          <SelectItem key={choice.value} value={choice.value}>
            {choice.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

/** An item needs a value; no channel or chat is called by a blank. */
const NONE = ' '
