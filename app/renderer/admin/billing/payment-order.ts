type PaymentOrderType = 'subscription' | 'workspace_purchase' | 'wallet_topup'
export type PaymentOrderStatus = 'pending' | 'fulfilled' | 'expired' | 'rejected' | 'cancelled'

/** A purchase that is paid by bank transfer. Amounts are in whole đồng. */
export interface PaymentOrder {
  id: string
  type: PaymentOrderType
  status: PaymentOrderStatus
  /** The code that the user enters in the transfer, so that the payment can be matched with the order. */
  code: string
  amount_vnd: number
  expires_at: string
  created_at: string
  fulfilled_at?: string | null
  plan_name?: string
  plan_code?: string
  workspace_name?: string
}

export interface PaymentOrderResponse {
  order: PaymentOrder
  /** The URL of the QR code for banking apps. */
  qr_url?: string
}

export type BillingPeriod = 'monthly' | 'yearly'

export type CreatePaymentOrderRequest =
  | { type: 'subscription'; plan_code: string; period: BillingPeriod }
  | { type: 'workspace_purchase'; workspace_name: string; plan_code: string; period: BillingPeriod }
  | { type: 'wallet_topup'; amount_vnd: number }

/** Whether the order can still be paid. `now` is the server's time, because the server has set the expiry. */
export function isAwaitingPayment({ status, expires_at }: PaymentOrder, now: number): boolean {
  return status === 'pending' && Date.parse(expires_at) > now
}

/** The status to show. A pending order past its expiry is shown as expired before the server reports it. */
export function displayStatusOf(order: PaymentOrder, now: number): PaymentOrderStatus {
  return order.status === 'pending' && !isAwaitingPayment(order, now) ? 'expired' : order.status
}
