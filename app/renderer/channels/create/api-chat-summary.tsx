import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { CopyField } from '@/foundation/form/copy-field'
import { LeaveConfirmation } from '@/foundation/leaving/leave-confirmation'
import { useUnsavedWarning } from '@/foundation/leaving/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { ApiChatIntegrationPanel } from '../api-chat/api-chat-integration-panel'
import { hasUncopied, type StagedApiChatCredentials } from '../api-chat/api-chat-keys'
import { ApiChatCredentials } from '../api-chat/saved-once-notice'
import { useApiChatEndpoints } from '../api-chat/use-api-chat-endpoints'
import type { ChannelInstance } from '../channel-instance'

interface ApiChatSummaryProps {
  channel: ChannelInstance
  credentials: StagedApiChatCredentials
  onCopied: (value: string) => void
  onClose: () => void
}

/** Shows the key, secret and URL of a new API channel. The credentials can't be shown again later. */
export function ApiChatSummary({ channel, credentials, onCopied, onClose }: ApiChatSummaryProps) {
  const { t } = useTexts('api-chat')
  const { inboundUrl, loading } = useApiChatEndpoints(channel.id)
  const isUncopied = hasUncopied(credentials)
  const releaseGuard = useUnsavedWarning(isUncopied, { isUncopied })
  const [isAsking, setAsking] = useState(false)

  function close() {
    releaseGuard()
    onClose()
  }

  return (
    <>
      <DialogHeader>
        <DialogTitle>{t('summary.title')}</DialogTitle>
      </DialogHeader>
      <Alert ref={scrollToTop} tone="warning" icon={<TriangleAlert />}>
        <AlertDescription>{t('summary.warning')}</AlertDescription>
      </Alert>
      <div>
        <CopyField
          label={t('integration.inboundUrlLabel')}
          copyLabel={t('integration.copyInboundUrl')}
          value={inboundUrl}
          loading={loading}
        />
        <ApiChatCredentials {...credentials} onCopied={onCopied} />
      </div>
      <ApiChatIntegrationPanel
        channelId={channel.id}
        webhookUrl={String(channel.config?.webhook_url ?? '')}
        hidesInboundUrl
      />
      <DialogFooter>
        {/* This button takes the place of "Create". The confirmation catches an accidental double click. */}
        <Button type="button" onClick={() => (isUncopied ? setAsking(true) : close())}>
          {t('summary.done')}
        </Button>
      </DialogFooter>
      <LeaveConfirmation about="uncopied" open={isAsking} onStay={() => setAsking(false)} onLeave={close} />
    </>
  )
}

/** The dialog is still scrolled down to the form's button. */
function scrollToTop(start: HTMLElement | null) {
  start?.scrollIntoView()
}
