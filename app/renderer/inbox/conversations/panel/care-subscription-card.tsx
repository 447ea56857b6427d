import { CalendarClock, Check, Plus, Trash2, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useLocalTime } from '@/foundation/hooks/use-local-time'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { Skeleton } from '@/foundation/ui/skeleton'
import { Switch } from '@/foundation/ui/switch'
import { useDialog } from '@/foundation/ui/use-dialog'
import {
  type CareSubscription,
  useCareSubscription,
  useCareSubscriptionChanges,
} from '@/inbox/care/use-care-subscription'
import { AttachCampaignDialog } from './attach-campaign-dialog'
import { PanelCard } from './panel-card'

/** The care campaign attached to the conversation. Render a new instance for each conversation. */
export function CareSubscriptionCard({ conversationId }: { conversationId: string }) {
  const { t } = useTexts('customer-inbox')
  return (
    <DataState
      query={useCareSubscription(conversationId)}
      retryLabel={t('loading.retry')}
      skeleton={<Skeleton className="h-24 rounded-lg" />}
    >
      {(subscription) =>
        subscription ? (
          <Attached conversationId={conversationId} subscription={subscription} />
        ) : (
          <NothingAttached conversationId={conversationId} />
        )
      }
    </DataState>
  )
}

function NothingAttached({ conversationId }: { conversationId: string }) {
  const { t } = useTexts('customer-inbox')
  const { attach } = useCareSubscriptionChanges(conversationId)
  const choosing = useDialog()
  return (
    <PanelCard
      icon={CalendarClock}
      title={t('care.title')}
      action={
        <Button type="button" variant="outline" size="xs" onClick={() => choosing.open(true)}>
          <Plus />
          {t('care.attach')}
        </Button>
      }
    >
      <p className="text-muted-foreground text-sm">{t('care.none')}</p>
      <AttachCampaignDialog key={choosing.opening} {...choosing.dialog} attach={attach} />
    </PanelCard>
  )
}

interface AttachedProps {
  conversationId: string
  subscription: CareSubscription
}

function Attached({ conversationId, subscription }: AttachedProps) {
  const { t } = useTexts('customer-inbox')
  const localTime = useLocalTime()
  const { toggle, detach } = useCareSubscriptionChanges(conversationId)
  const detaching = useDialog()
  const { campaignName, isEnabled, status, currentStepIndex, totalSteps, nextRunAt } = subscription
  return (
    <PanelCard
      icon={CalendarClock}
      title={campaignName || t('care.title')}
      action={
        <>
          <Switch
            size="sm"
            checked={isEnabled}
            disabled={status === 'completed' || status === 'cancelled_by_reply'}
            loading={toggle.isPending}
            onCheckedChange={toggle.mutate}
            aria-label={t(isEnabled ? 'care.pause' : 'care.resume')}
          />
          <IconButton size="icon-xs" label={t('care.detach')} onClick={() => detaching.open(true)}>
            <Trash2 />
          </IconButton>
        </>
      }
    >
      <div className="flex items-center justify-between gap-3 text-sm">
        <span className="text-muted-foreground">{t('care.status')}</span>
        <SubscriptionStatus subscription={subscription} />
      </div>
      {status === 'active' && (
        <div className="flex flex-col gap-0.5 rounded-md bg-muted px-2.5 py-2 text-sm tabular-nums">
          <p>{t('care.progress', { current: currentStepIndex + 1, total: totalSteps || '?' })}</p>
          {isEnabled && nextRunAt && <p>{t('care.nextStep', { time: localTime(nextRunAt, 'brief') || nextRunAt })}</p>}
        </div>
      )}
      <ConfirmDialog
        {...detaching.dialog}
        title={t('care.detachTitle')}
        description={t('care.detachDescription')}
        confirmLabel={t('care.detachConfirm')}
        variant="destructive"
        onConfirm={() => detach.mutateAsync()}
      />
    </PanelCard>
  )
}

function SubscriptionStatus({ subscription: { status, isEnabled } }: { subscription: CareSubscription }): ReactNode {
  const { t } = useTexts('customer-inbox')
  if (status === 'completed') {
    return (
      <Badge variant="success">
        <Check />
        {t('care.completed')}
      </Badge>
    )
  }
  if (status === 'cancelled_by_reply') {
    return (
      <Badge variant="secondary">
        <X />
        {t('care.cancelled')}
      </Badge>
    )
  }
  const isRunning = status === 'active' && isEnabled
  return <Badge variant={isRunning ? 'warning' : 'outline'}>{t(isRunning ? 'care.active' : 'care.paused')}</Badge>
}
