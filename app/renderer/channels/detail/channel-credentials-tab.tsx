import { useState } from 'react'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { EmptyState } from '@/foundation/ui/empty-state'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { ApiChatCredentialsPanel } from '../api-chat/api-chat-credentials-panel'
import type { StagedApiChatCredentials } from '../api-chat/api-chat-keys'
import { SavedOnceNotice } from '../api-chat/saved-once-notice'
import type { ChannelInstance } from '../channel-instance'
import { FacebookWebhookPanel } from '../endpoints/facebook-webhook-panel'
import { InstagramWebhookPanel, PancakeWebhookPanel } from '../endpoints/webhook-panels'
import { ChannelFieldList } from '../fields/channel-field-list'
import type { FieldValues } from '../fields/channel-field-schema'
import { CHANNEL_CREDENTIAL_FIELDS } from '../fields/channel-fields'
import { withoutEmpty } from '../fields/config-values'
import { SaveButton } from './save-button'
import type { UpdateChannel } from './use-channel-detail'

interface ChannelCredentialsTabProps {
  instance: ChannelInstance
  onUpdate: UpdateChannel
}

/** Replaces the channel's credentials. The stored ones can't be read, so the fields start empty. */
export function ChannelCredentialsTab({ instance, onUpdate }: ChannelCredentialsTabProps) {
  const { t } = useTexts('channel-detail')
  if (instance.channel_type === 'api_chat') return <ApiChatCredentials instance={instance} onUpdate={onUpdate} />
  if (!CHANNEL_CREDENTIAL_FIELDS[instance.channel_type]) return <EmptyState title={t('credentials.noSchema')} />
  return <PlatformCredentials instance={instance} onUpdate={onUpdate} />
}

function PlatformCredentials({ instance, onUpdate }: ChannelCredentialsTabProps) {
  const { t } = useTexts('channel-detail')
  const { id, channel_type, config, credentials } = instance
  const [typed, setTyped] = useState<FieldValues>({})
  const [savedToken, setSavedToken] = useState('')
  const staged = withoutEmpty(typed)
  const hasStaged = Object.keys(staged).length > 0
  useUnsavedWarning(hasStaged)

  async function save() {
    if (!hasStaged) return
    await onUpdate(() => ({ credentials: staged }))
    if (staged.verify_token) setSavedToken(String(staged.verify_token))
    setTyped((current) => typedSince(typed, current))
  }

  return (
    <div className="flex flex-col gap-6">
      <SettingsSection title={t('tabs.credentials')} description={t('credentials.hint')} className="divide-y-0 py-4">
        <ChannelFieldList
          fields={CHANNEL_CREDENTIAL_FIELDS[channel_type] ?? []}
          channelType={channel_type}
          isEdit
          values={typed}
          onChange={(key, value) => setTyped((current) => ({ ...current, [key]: value }))}
          contextValues={config ?? {}}
          savedCredentials={credentials}
        />
      </SettingsSection>
      {channel_type === 'facebook' && (
        <FacebookWebhookPanel
          instanceId={id}
          channelEnabled={instance.enabled}
          stagedToken={String(staged.verify_token ?? '')}
          savedToken={savedToken}
          onVerifyTokenChange={(verify_token) => setTyped((current) => ({ ...current, verify_token }))}
        />
      )}
      {channel_type === 'instagram' && <InstagramWebhookPanel verifyToken={credentials?.verify_token} />}
      {channel_type === 'pancake' && <PancakeWebhookPanel />}
      <SaveButton label={t('credentials.update')} onSave={save} />
    </div>
  )
}

/** The fields that have changed since the values were sent. */
function typedSince<Values extends object>(sent: Values, current: Values): Partial<Values> {
  const fields = Object.entries(current) as [keyof Values, unknown][]
  return Object.fromEntries(fields.filter(([name, value]) => value !== sent[name])) as Partial<Values>
}

function ApiChatCredentials({ instance, onUpdate }: ChannelCredentialsTabProps) {
  const { t } = useTexts('channel-detail')
  const [staged, setStaged] = useState<StagedApiChatCredentials>({ signingSecret: '' })
  const [saved, setSaved] = useState<StagedApiChatCredentials>()
  const hasStaged = !!staged.serverKey || !!staged.signingSecret.trim()
  useUnsavedWarning(hasStaged)

  async function save() {
    const { serverKey } = staged
    // Blanks beside a new key must not replace the stored secret.
    const signingSecret = staged.signingSecret.trim() && staged.signingSecret
    // Only the key's hash is sent.
    const credentials = withoutEmpty({ server_key_hash: serverKey?.hash, signing_secret: signingSecret })
    await onUpdate(() => ({ credentials }))
    // Credentials of an earlier save that are still shown stay valid.
    setSaved((before) => ({
      serverKey: serverKey ?? before?.serverKey,
      signingSecret: signingSecret || before?.signingSecret || '',
    }))
    setStaged((current) => ({ signingSecret: '', copied: current.copied, ...typedSince(staged, current) }))
  }
  const change = (changes: Partial<StagedApiChatCredentials>) => setStaged((current) => ({ ...current, ...changes }))
  const addCopied = (value: string) =>
    setStaged((current) => ({ ...current, copied: [...(current.copied ?? []), value] }))

  return (
    <div className="flex flex-col gap-6">
      {saved && (
        <SavedOnceNotice
          saved={{ ...saved, copied: staged.copied }}
          onCopied={addCopied}
          onDismiss={() => setSaved(undefined)}
        />
      )}
      <SettingsSection title={t('tabs.credentials')} description={t('credentials.hint')} className="divide-y-0 py-4">
        <ApiChatCredentialsPanel
          staged={staged}
          onChange={change}
          onCopied={addCopied}
          isSaved={instance.has_credentials}
        />
      </SettingsSection>
      <SaveButton label={t('credentials.update')} disabled={!hasStaged} onSave={save} />
    </div>
  )
}
