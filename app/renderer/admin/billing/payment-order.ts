type PaymentOrderType = 'subscription' | 'workspace_purchase' | 'wallet_topup'
export type PaymentOrderStatus = 'pending' | 'fulfilled' | 'expired' | 'rejected' | 'cancelled'

/** A purchase that is paid by bank transfer. Amounts are whole đồng. */
export interface PaymentOrder {
  id: string
  type: PaymentOrderType
  status: PaymentOrderStatus
  /** What the payer writes into the transfer, by which it is found. */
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
  /** The picture that banking apps read. */
  qr_url?: string
}

export type BillingPeriod = 'monthly' | 'yearly'

export type CreatePaymentOrderRequest =
  | { type: 'subscription'; plan_code: string; period: BillingPeriod }
  | { type: 'workspace_purchase'; workspace_name: string; plan_code: string; period: BillingPeriod }
  | { type: 'wallet_topup'; amount_vnd: number }

/** Whether a transfer can still be made for it. `now` is the server's time, which has set the end. */
export function isAwaitingPayment({ status, expires_at }: PaymentOrder, now: number): boolean {
  return status === 'pending' && Date.parse(expires_at) > now
}

/** How an order stands on screen: one whose time is up counts as expired before the server says so. */
export function displayStatusOf(order: PaymentOrder, now: number): PaymentOrderStatus {
  return order.status === 'pending' && !isAwaitingPayment(order, now) ? 'expired' : order.status
}
