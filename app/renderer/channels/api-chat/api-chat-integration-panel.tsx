import { CopyField } from '@/foundation/form/copy-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import { Disclosure } from '@/foundation/ui/disclosure'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { buildApiChatIntegrationGuide } from './api-chat-samples'
import { ApiChatTechnicalTabs } from './api-chat-technical-tabs'
import { Note } from './note'
import { OperatorOnlyBadge } from './operator-only-badge'
import { useApiChatEndpoints } from './use-api-chat-endpoints'

interface ApiChatIntegrationPanelProps {
  /** Undefined until the channel is saved. */
  channelId?: string
  /** Where replies are sent. Empty until it is configured. */
  webhookUrl: string
  /** For screens that already show the inbound URL. */
  hidesInboundUrl?: boolean
}

/** Instructions for a partner's developers: four steps, then the technical details. */
export function ApiChatIntegrationPanel({ channelId, webhookUrl, hidesInboundUrl }: ApiChatIntegrationPanelProps) {
  const { t } = useTexts('api-chat')
  const { loading, ...urls } = useApiChatEndpoints(channelId)
  const channel = { channelId, webhookUrl: webhookUrl.trim(), ...urls }
  const isSaved = channelId !== undefined

  return (
    <SettingsSection
      title={
        <span className="flex flex-wrap items-center gap-2">
          {t(isSaved ? 'integration.title' : 'integration.createTitle')}
          <OperatorOnlyBadge />
        </span>
      }
      description={t(isSaved ? 'integration.description' : 'integration.createDescription')}
      action={
        <CopyButton
          value={() => buildApiChatIntegrationGuide(channel, t)}
          loading={loading}
          copied={t('integration.copiedGuide')}
        >
          {t('integration.copyGuide')}
        </CopyButton>
      }
      className="gap-4 divide-y-0 py-4"
    >
      <p className="text-muted-foreground text-sm">
        {t('operatorOnlyNotice')} {t('integration.scopeDetails')}
      </p>
      <SetupSteps isSaved={isSaved} />
      {!isSaved && (
        <Note title={t('integration.preCreateEndpointTitle')}>{t('integration.preCreateEndpointNote')}</Note>
      )}
      {isSaved && !hidesInboundUrl && (
        <CopyField
          label={t('integration.inboundUrlLabel')}
          copyLabel={t('integration.copyInboundUrl')}
          hint={t('integration.inboundUrlHint')}
          value={urls.inboundUrl}
          loading={loading}
        />
      )}
      {isSaved && (
        <Note title={t('integration.webhookDeliveryTitle')}>
          <code className="wrap-anywhere block text-foreground">
            {channel.webhookUrl || t('integration.webhookNotConfigured')}
          </code>
          {t('integration.webhookDeliveryNote')}
        </Note>
      )}
      <Disclosure label={t('integration.technicalToggle')}>
        <ApiChatTechnicalTabs {...urls} />
      </Disclosure>
    </SettingsSection>
  )
}

function SetupSteps({ isSaved }: { isSaved: boolean }) {
  const { t } = useTexts('api-chat')
  const steps = ['webhook', 'credentials', isSaved ? 'saveDetail' : 'saveCreate', 'exchange'] as const
  return (
    <div className="flex flex-col gap-2">
      <h3 className="font-medium text-sm">{t('integration.stepsTitle')}</h3>
      <ol className="grid gap-x-6 gap-y-3 sm:grid-cols-2">
        {steps.map((step) => (
          <li key={step} className="flex flex-col gap-0.5">
            <span className="font-medium text-sm">{t(`integration.steps.${step}Title`)}</span>
            <span className="wrap-anywhere text-muted-foreground text-xs">{t(`integration.steps.${step}Desc`)}</span>
          </li>
        ))}
      </ol>
    </div>
  )
}
