import { useQueryClient } from '@tanstack/react-query'
import { CircleCheck, Clock, QrCode, TriangleAlert } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { serverTime } from '@/foundation/connection/server-clock'
import { resolveApiUrl } from '@/foundation/connection/urls'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/foundation/ui/dialog'
import { LocalTime } from '@/foundation/ui/local-time'
import { OrderStatusBadge } from './payment/order-status-badge'
import { QrBlock } from './payment/qr-block'
import { TransferDetails } from './payment/transfer-details'
import { displayStatusOf, type PaymentOrder, type PaymentOrderResponse, type PaymentOrderStatus } from './payment-order'
import type { BillingConfig } from './use-billing-config'
import { BILLING } from './use-billing-plans'
import { invalidateAfterPayment, usePaymentOrder } from './use-payment-orders'

interface PaymentOrderDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The response that created the order, or an object with only the order. */
  orderResponse: PaymentOrderResponse | undefined
  config: BillingConfig | undefined
  /** Called once for each order, when its payment has arrived. */
  onSuccess?: () => void
}

/** Shows how to pay an order, and polls it until it is paid or has expired. */
export function PaymentOrderDialog(props: PaymentOrderDialogProps) {
  const { open, onOpenChange, orderResponse: initial, config, onSuccess } = props
  const { data: latest } = usePaymentOrder(initial?.order?.id, open)
  const order = latest?.order ?? initial?.order
  useFulfilment(open ? order : undefined, onSuccess)
  const now = useTimeUntil(open ? order?.expires_at : undefined)
  if (!order) return null
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-2xl">
        <PaymentView
          order={order}
          status={displayStatusOf(order, now)}
          qrUrl={(latest ?? initial)?.qr_url}
          config={config}
          onClose={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  )
}

interface PaymentViewProps {
  order: PaymentOrder
  status: PaymentOrderStatus
  qrUrl: string | undefined
  config: BillingConfig | undefined
  onClose: () => void
}

function PaymentView({ order, status, qrUrl, config, onClose }: PaymentViewProps) {
  const { t } = useTexts('billing')
  const isTest = config?.test_mode === true
  const isKnown = ['pending', 'fulfilled', 'expired', 'rejected', 'cancelled'].includes(status)
  return (
    <>
      <DialogHeader>
        <DialogTitle className="flex flex-wrap items-center gap-2">
          <QrCode aria-hidden className="size-4" />
          {t('paymentModal.title')}
          {isKnown && <OrderStatusBadge status={status} />}
        </DialogTitle>
        <DialogDescription>{t('paymentModal.description')}</DialogDescription>
      </DialogHeader>
      {isTest && (
        <Alert tone="warning" icon={<TriangleAlert />}>
          <AlertDescription>{t('testModeNotice')}</AlertDescription>
        </Alert>
      )}
      {status === 'fulfilled' ? (
        <Outcome icon={<CircleCheck className="text-success" />} title={t('paymentModal.successTitle')}>
          {t('paymentModal.successDesc')}
        </Outcome>
      ) : status === 'expired' ? (
        <Outcome icon={<Clock className="text-muted-foreground" />} title={t('paymentModal.expiredTitle')}>
          {t('paymentModal.expiredDesc')}
        </Outcome>
      ) : (
        <div className="grid gap-6 sm:grid-cols-[14rem_minmax(0,1fr)]">
          <QrBlock url={qrUrl && resolveApiUrl(qrUrl)} isTest={config && isTest} />
          <TransferDetails order={order} config={config} />
        </div>
      )}
      {status === 'pending' && (
        <p className="flex items-center gap-1.5 text-muted-foreground text-sm">
          <Clock aria-hidden className="size-4" />
          {t('paymentModal.expiresAt')}: <LocalTime date={order.expires_at} form="dateTime" zone="system" />
        </p>
      )}
      <DialogFooter>
        {status === 'pending' && (
          <span role="status" className="mr-auto flex items-center gap-2 text-muted-foreground text-sm">
            <span aria-hidden className="size-2 animate-pulse rounded-full bg-info-solid" />
            {t('paymentModal.autoPolling')}
          </span>
        )}
        <Button type="button" variant={status === 'fulfilled' ? 'default' : 'outline'} onClick={onClose}>
          {t(status === 'fulfilled' ? 'common.done' : 'common.close')}
        </Button>
      </DialogFooter>
    </>
  )
}

function Outcome({ icon, title, children }: { icon: ReactNode; title: string; children: ReactNode }) {
  return (
    <div role="status" className="flex flex-col items-center gap-1.5 py-8 text-center [&>svg]:mb-1 [&>svg]:size-9">
      {icon}
      <p className="font-semibold text-base">{title}</p>
      <p className="max-w-sm text-balance text-muted-foreground text-sm">{children}</p>
    </div>
  )
}

/** Refetches the data that a payment changes, only once for each order. */
function useFulfilment(order: PaymentOrder | undefined, onSuccess: (() => void) | undefined) {
  const cache = useQueryClient()
  const handled = useRef('')
  const handle = useEffectEvent((id: string) => {
    if (handled.current === id) return
    handled.current = id
    invalidateAfterPayment(cache, BILLING)
    onSuccess?.()
  })
  const paidId = order?.status === 'fulfilled' ? order.id : undefined
  useEffect(() => {
    if (paidId) handle(paidId)
  }, [paidId])
}

/**
 * The server's time, updated when `time` changes and when it has passed. Without the update, the dialog would still ask
 * for a payment that is too late.
 */
function useTimeUntil(time: string | undefined): number {
  const [now, setNow] = useState(() => serverTime())
  useLayoutEffect(() => {
    const update = () => setNow(serverTime())
    update()
    const wait = Date.parse(time ?? '') - serverTime()
    if (!(wait > 0)) return
    const timer = setTimeout(update, wait)
    return () => clearTimeout(timer)
  }, [time])
  return now
}
