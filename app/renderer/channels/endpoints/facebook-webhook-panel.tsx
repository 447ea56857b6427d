import { useQuery } from '@tanstack/react-query'
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { channelKeys } from '@/channels/use-channel-instances'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { CopyField } from '@/foundation/form/copy-field'
import { TextField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { generateRandomToken, unmaskedSecretOrEmpty } from './secrets'
import { WebhookNote, WebhookPanel } from './webhook-panels'

interface FacebookWebhookPanelProps {
  instanceId: string
  channelEnabled: boolean
  /** A new token that isn't saved yet. Empty for none. */
  stagedToken: string
  /** The token that was last saved on this screen. The server may only return it masked. */
  savedToken?: string
  /** Stages a token. An empty text discards it. */
  onVerifyTokenChange: (token: string) => void
}

/** The webhook settings to enter at Meta, and a form to change the page's verify token. */
export function FacebookWebhookPanel(props: FacebookWebhookPanelProps) {
  const { instanceId, channelEnabled, stagedToken, savedToken, onVerifyTokenChange } = props
  const { t } = useTexts('channel-setup')
  const { data, isLoading } = useFacebookWebhook(instanceId)
  const stored = unmaskedSecretOrEmpty(data?.verify_token) || savedToken || ''
  const isUnsaved = stagedToken !== '' && stagedToken !== stored
  const token = stagedToken || stored
  const [isEditing, setEditing] = useState(false)

  return (
    <>
      {!channelEnabled && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertDescription>{t('facebook.disabledWarning')}</AlertDescription>
        </Alert>
      )}
      <WebhookPanel
        title={t('facebook.webhookTitle')}
        hint={t('facebook.webhookHint')}
        urlLabel={t('facebook.webhookUrlLabel')}
        path="/channels/facebook/webhook"
      >
        {data && !token ? (
          <Alert tone="info">
            <AlertTitle>{t('facebook.legacyNoticeTitle')}</AlertTitle>
            <AlertDescription>{t('facebook.legacyNoticeDesc')}</AlertDescription>
            {!isEditing && (
              <Button
                type="button"
                variant="outline"
                size="sm"
                className="mt-1.5 w-fit"
                onClick={() => setEditing(true)}
              >
                {t('facebook.setCustomTokenBtn')}
              </Button>
            )}
          </Alert>
        ) : (
          <CopyField
            label={t('facebook.verifyTokenLabel')}
            value={token}
            loading={isLoading}
            hint={isUnsaved ? t('facebook.unsavedTokenNotice') : undefined}
            actions={
              isUnsaved ? (
                <Button type="button" variant="outline" onClick={() => onVerifyTokenChange('')}>
                  {t('facebook.discardChange')}
                </Button>
              ) : (
                !isEditing &&
                !isLoading && (
                  <Button type="button" variant="outline" onClick={() => setEditing(true)}>
                    {t('facebook.changeTokenBtn')}
                  </Button>
                )
              )
            }
          />
        )}
        {isEditing && (
          <TokenEditor
            onApply={(next) => {
              onVerifyTokenChange(next)
              setEditing(false)
            }}
            onCancel={() => setEditing(false)}
          />
        )}
        <WebhookNote label={t('facebook.webhookFields')}>messages, messaging_postbacks</WebhookNote>
      </WebhookPanel>
    </>
  )
}

function TokenEditor({ onApply, onCancel }: { onApply: (token: string) => void; onCancel: () => void }) {
  const { t } = useTexts('channel-setup')
  const [entry, setEntry] = useState('')
  const token = unmaskedSecretOrEmpty(entry)
  return (
    <div className="flex flex-col gap-2 rounded-md bg-muted p-3">
      <TextField
        code
        label={t('facebook.customTokenInputLabel')}
        placeholder={t('facebook.customTokenPlaceholder')}
        hint={t('facebook.customTokenWarning')}
        value={entry}
        onChange={setEntry}
      />
      <div className="flex flex-wrap justify-end gap-2">
        <Button
          type="button"
          variant="outline"
          size="sm"
          title={t('facebook.generateTokenBtn')}
          className="mr-auto"
          onClick={() => setEntry(generateRandomToken())}
        >
          {t('facebook.generate')}
        </Button>
        <Button type="button" variant="ghost" size="sm" onClick={onCancel}>
          {t('common:cancel')}
        </Button>
        <Button type="button" size="sm" disabled={!token} onClick={() => onApply(token)}>
          {t('facebook.applyToken')}
        </Button>
      </div>
    </div>
  )
}

interface FacebookWebhook {
  /** Missing, empty or masked if there is none to show. */
  verify_token?: string
}

function useFacebookWebhook(instanceId: string) {
  const http = useHttp()
  return useQuery({
    // Starts with the channel's key, so that it is refetched whenever the channel changes.
    queryKey: [...channelKeys.detail(instanceId), 'facebook-webhook'],
    queryFn: async () =>
      (await http.get<FacebookWebhook | undefined>(
        `/v1/channels/instances/${pathSegment(instanceId)}/facebook-webhook`,
      )) ?? {},
    // The response may contain the token in plain text, so it must not stay in the cache.
    gcTime: 0,
  })
}
