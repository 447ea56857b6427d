import type { BillingPeriod } from './payment-order'
import type { BillingPlan } from './use-billing-plans'

/** The displayed price for a period, in whole đồng. What the user pays is the amount of the order. */
export function planPrice({ monthly_price_vnd = 0, yearly_price_vnd }: BillingPlan, period: BillingPeriod): number {
  return period === 'monthly' ? monthly_price_vnd : yearly_price_vnd || 12 * monthly_price_vnd
}

export const isPaidPlan = ({ monthly_price_vnd = 0 }: BillingPlan) => monthly_price_vnd > 0
