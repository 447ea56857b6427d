import { Info } from 'lucide-react'
import { isEqual } from '@/foundation/data/is-equal'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { ApiChatCredentialsPanel } from '../api-chat/api-chat-credentials-panel'
import { ApiChatIntegrationPanel } from '../api-chat/api-chat-integration-panel'
import { InstagramWebhookPanel, PancakeWebhookPanel, ZaloBotWebhookInfo } from '../endpoints/webhook-panels'
import { ChannelFieldList } from '../fields/channel-field-list'
import { CHANNEL_CONFIG_FIELDS, CHANNEL_CREDENTIAL_FIELDS } from '../fields/channel-fields'
import { keyOf } from './channel-draft'
import { CHANNEL_WIZARDS } from './channel-wizards'
import { addCopied, ConfigFields, type DraftProps, errorsOf } from './draft-fields'
import { MetaVerification } from './meta-verification'
import { RequiredScopesNotice } from './required-scopes-notice'
import { isMetaPlatform, type useMetaVerification, verificationBodyOf } from './use-meta-verification'

interface PlatformConnectionProps extends DraftProps {
  verification: ReturnType<typeof useMetaVerification>
}

/** Connects the channel to its platform: the credentials, and what has to be set up on the platform's side. */
export function PlatformConnection({ form, verification }: PlatformConnectionProps) {
  const { t } = useTexts('channel-create')
  const { channelType, credentials, config } = form.values
  const fields = CHANNEL_CREDENTIAL_FIELDS[channelType] ?? []

  /** Verifies the credentials and fills in the account's name. The result is ignored if they have changed since. */
  async function verify() {
    const request = verificationBodyOf(channelType, credentials)
    const result = await verification.verify()
    const { displayName, ...draft } = form.getValues()
    const isCurrent = isEqual(request, verificationBodyOf(draft.channelType, draft.credentials))
    if (!result?.success || !isCurrent) return
    const { page_name, instagram_account_id, username, name } = result
    if (page_name) {
      form.setValue('config', { ...draft.config, page_name })
      form.setValue('credentials', { ...draft.credentials, page_name })
      if (['', 'fb', keyOf({ ...draft, displayName })].includes(displayName.trim()))
        form.setValue('displayName', page_name)
    }
    if (instagram_account_id) {
      form.setValue('credentials', { ...draft.credentials, instagram_account_id })
      if (!displayName.trim()) form.setValue('displayName', username ? `@${username}` : name || 'Instagram')
    }
  }

  return (
    <>
      {channelType === 'facebook' && (
        <Alert tone="info">
          <AlertTitle>{t('channel-setup:facebook.preCreateTitle')}</AlertTitle>
          <AlertDescription>{t('channel-setup:facebook.preCreateNotice')}</AlertDescription>
        </Alert>
      )}
      {channelType === 'instagram' && <InstagramWebhookPanel verifyToken={credentials.verify_token} />}
      {channelType === 'pancake' && <PancakeWebhookPanel />}
      {fields.length > 0 && (
        <ChannelFieldList
          fields={fields}
          channelType={channelType}
          values={credentials}
          contextValues={config}
          onChange={(key, value) => form.setValue('credentials', { ...form.getValues().credentials, [key]: value })}
          errors={errorsOf(form, 'credentials', fields)}
        />
      )}
      <ConfigFields form={form} fields={CHANNEL_CONFIG_FIELDS[channelType]?.filter(({ required }) => required) ?? []} />
      {channelType === 'api_chat' && <ApiChatConnection form={form} />}
      {channelType === 'zalo_bot' && config.connection_mode === 'webhook' && <ZaloBotWebhookInfo />}
      {isMetaPlatform(channelType) && <MetaVerification verification={verification} onVerify={verify} />}
      <RequiredScopesNotice channelType={channelType} />
      <WizardBanner channelType={channelType} />
    </>
  )
}

function ApiChatConnection({ form }: DraftProps) {
  const { config, apiChat } = form.values
  const error = form.getError('apiChat')
  return (
    <>
      <ApiChatCredentialsPanel
        staged={apiChat}
        onChange={(changes) => form.setValue('apiChat', { ...form.getValues().apiChat, ...changes })}
        onCopied={(value) => addCopied(form, value)}
        disabled={form.isSaving}
      />
      {error && (
        <p data-error="" className="text-danger text-sm">
          {error}
        </p>
      )}
      <ApiChatIntegrationPanel webhookUrl={String(config.webhook_url ?? '')} />
    </>
  )
}

/** Announces the steps that follow after the channel has been created. */
function WizardBanner({ channelType }: { channelType: string }) {
  const { t } = useTexts('channel-create')
  const wizard = CHANNEL_WIZARDS[channelType]
  if (!wizard) return null
  return (
    <Alert tone="info" icon={<Info />}>
      <AlertDescription>{t(wizard.formBanner)}</AlertDescription>
    </Alert>
  )
}
