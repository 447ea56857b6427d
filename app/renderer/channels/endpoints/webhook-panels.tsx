import type { ReactNode } from 'react'
import { CopyField } from '@/foundation/form/copy-field'
import { useTexts } from '@/foundation/texts/use-texts'
import { SettingsSection } from '@/foundation/ui/settings-row'
import { unmaskedSecretOrEmpty } from './secrets'
import { usePublicEndpoints, useSystemConfig } from './use-public-endpoints'
import { ZALO_BOT_WEBHOOK_PATH } from './zalo-bot-webhook'

interface WebhookPanelProps {
  title: string
  hint: string
  urlLabel: string
  copyLabel?: string
  path: string
  children?: ReactNode
}

/** The URL to enter in a platform's settings, with further details below. */
export function WebhookPanel({ title, hint, urlLabel, copyLabel, path, children }: WebhookPanelProps) {
  const { addressOf, loading } = usePublicEndpoints()
  return (
    <SettingsSection title={title} description={hint} className="gap-4 divide-y-0 py-4">
      <CopyField label={urlLabel} copyLabel={copyLabel} value={addressOf(path)} loading={loading} />
      {children}
    </SettingsSection>
  )
}

/** A channel without a verify token of its own uses the one that the whole platform shares. */
export function InstagramWebhookPanel({ verifyToken }: { verifyToken?: unknown }) {
  const { t } = useTexts('channel-setup')
  const shared = useSystemConfig('TAVELMIR_FACEBOOK_VERIFY_TOKEN')
  const token = unmaskedSecretOrEmpty(verifyToken) || shared.value
  return (
    <WebhookPanel
      title={t('instagram.webhookTitle')}
      hint={t('instagram.webhookHint')}
      urlLabel={t('instagram.webhookUrlLabel')}
      path="/channels/instagram/webhook"
    >
      <CopyField label={t('instagram.verifyTokenLabel')} value={token} loading={shared.loading && !token} />
      <WebhookNote label={t('instagram.webhookFields')}>
        messages, message_reactions, messaging_postbacks, messaging_referral, messaging_seen
      </WebhookNote>
    </WebhookPanel>
  )
}

export function PancakeWebhookPanel() {
  const { t } = useTexts('channel-setup')
  return (
    <WebhookPanel
      title={t('pancake.webhookTitle')}
      hint={t('pancake.webhookHint')}
      urlLabel={t('pancake.webhookUrlLabel')}
      path="/channels/pancake/webhook"
    />
  )
}

export function ZaloBotWebhookInfo() {
  const { t } = useTexts('channel-setup')
  return (
    <WebhookPanel
      title={t('zaloBot.title')}
      hint={t('zaloBot.description')}
      urlLabel={t('zaloBot.urlLabel')}
      copyLabel={t('zaloBot.copyTitle')}
      path={ZALO_BOT_WEBHOOK_PATH}
    >
      <WebhookNote label={t('zaloBot.defaultCallbackPath')}>{ZALO_BOT_WEBHOOK_PATH}</WebhookNote>
    </WebhookPanel>
  )
}

export function WebhookNote({ label, children }: { label: string; children: string }) {
  return (
    <p className="wrap-anywhere text-muted-foreground text-xs">
      {label}: <code className="text-foreground">{children}</code>
    </p>
  )
}
