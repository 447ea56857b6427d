import { QrCode, RefreshCw, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { TONE_BADGE_CLASSES } from '@/foundation/ui/tone'
import type { InboxConversation } from '../inbox-conversation'
import { canReconnectChannel, needsChannelSignIn, runtimeLabelKey } from './channel-runtime'
import type { ChannelRecovery } from './use-channel-recovery'

interface AvailabilityBoxProps {
  conversation: InboxConversation
  recovery: ChannelRecovery
}

/** Replaces the composer while replies can't reach the customer, and offers a way to fix that. */
export function AvailabilityBox({ conversation, recovery }: AvailabilityBoxProps) {
  const { t } = useTexts('customer-inbox')
  const { status, statusReason, channelRuntime } = conversation
  if (status !== 'eligible') return <Box>{statusReason || t('runtime.notEligible')}</Box>
  if (needsChannelSignIn(channelRuntime)) {
    return (
      <Box isSevere remedy={<SignInRemedy conversation={conversation} recovery={recovery} />}>
        {t('runtime.sessionExpired')}
      </Box>
    )
  }
  const label = channelRuntime && t(runtimeLabelKey(channelRuntime))
  return (
    <Box
      remedy={
        canReconnectChannel(channelRuntime) && <ReconnectRemedy conversation={conversation} recovery={recovery} />
      }
    >
      {[label, t('runtime.notOperational')].filter(Boolean).join('. ')}
    </Box>
  )
}

function SignInRemedy({ conversation: { channelType, channelInstanceId }, recovery }: AvailabilityBoxProps) {
  const { t } = useTexts('customer-inbox')
  const { canManage } = useRights()
  if (channelType !== 'zalo_personal') return null
  if (!canManage) return <p>{t('runtime.askForQr')}</p>
  return (
    channelInstanceId && (
      <Button type="button" onClick={() => recovery.signIn(channelInstanceId)}>
        <QrCode />
        {t('runtime.signInWithQr')}
      </Button>
    )
  )
}

function ReconnectRemedy({ conversation: { channelInstanceId }, recovery }: AvailabilityBoxProps) {
  const { t } = useTexts('customer-inbox')
  const { canManage } = useRights()
  const isRunning = recovery.reconnectingId === channelInstanceId
  if (!canManage) return <p>{t('runtime.askForReconnect')}</p>
  return (
    channelInstanceId && (
      <Button type="button" variant="outline" loading={isRunning} onClick={() => recovery.reconnect(channelInstanceId)}>
        <RefreshCw />
        {t(isRunning ? 'runtime.reconnecting' : 'runtime.reconnect')}
      </Button>
    )
  )
}

function Box({ isSevere, remedy, children }: { isSevere?: boolean; remedy?: ReactNode; children: ReactNode }) {
  return (
    <div className="border-border border-t bg-surface px-3 py-2.5">
      <div
        role="status"
        className={cn(
          'mx-auto flex max-w-3xl flex-wrap items-center gap-x-4 gap-y-2 rounded-md border px-3 py-2 text-sm',
          TONE_BADGE_CLASSES[isSevere ? 'danger' : 'warning'],
        )}
      >
        <TriangleAlert aria-hidden className="size-4 shrink-0" />
        <div className="min-w-48 flex-1">{children}</div>
        {remedy}
      </div>
    </div>
  )
}
