import { TriangleAlert } from 'lucide-react'
import { CopyField } from '@/foundation/form/copy-field'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import type { StagedApiChatCredentials } from '../api-chat/api-chat-credentials-panel'
import { ApiChatIntegrationPanel } from '../api-chat/api-chat-integration-panel'
import { ApiChatCredentials } from '../api-chat/saved-once-notice'
import { useApiChatEndpoints } from '../api-chat/use-api-chat-endpoints'
import type { ChannelInstance } from '../channel-instance'

interface ApiChatSummaryProps {
  channel: ChannelInstance
  credentials: StagedApiChatCredentials
  onClose: () => void
}

/** The one sight of a new channel's key and secret, with the address that they are for. */
export function ApiChatSummary({ channel, credentials, onClose }: ApiChatSummaryProps) {
  const { t } = useTexts('api-chat')
  const { inboundUrl, loading } = useApiChatEndpoints(channel.id)
  const letGo = useUnsavedWarning(true)

  function close() {
    letGo()
    onClose()
  }

  return (
    <>
      <DialogHeader>
        <DialogTitle>{t('summary.title')}</DialogTitle>
      </DialogHeader>
      <Alert tone="warning" icon={<TriangleAlert />}>
        <AlertDescription>{t('summary.warning')}</AlertDescription>
      </Alert>
      <div>
        <CopyField
          label={t('integration.inboundUrlLabel')}
          copyLabel={t('integration.copyInboundUrl')}
          value={inboundUrl}
          loading={loading}
        />
        <ApiChatCredentials {...credentials} />
      </div>
      <ApiChatIntegrationPanel
        channelId={channel.id}
        webhookUrl={String(channel.config?.webhook_url ?? '')}
        hidesInboundUrl
      />
      <DialogFooter>
        <Button type="button" onClick={close}>
          {t('summary.done')}
        </Button>
      </DialogFooter>
    </>
  )
}
