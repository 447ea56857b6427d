/** All amounts here are whole minor units of the order's currency. */
interface OrderTotalsLine {
  quantity: number
  unit_price: number
  /** For the whole line. */
  discount: number
}

export interface OrderTotalsInput {
  lines: readonly OrderTotalsLine[]
  /** On the whole order. */
  discount: number
  shippingAmount: number
  amountPaid: number
  is_free_shipping?: boolean | null
  /** False when the shop pays for the shipping. */
  customer_pay_fee?: boolean | null
  surcharge?: number | null
  tax?: number | null
}

interface OrderTotals {
  subtotal: number
  /** The applied discount, which is at most the subtotal. */
  discount: number
  orderDiscount: number
  /** The amount charged to the customer: 0 when shipping is free or the shop pays. */
  shippingAmount: number
  surcharge: number
  tax: number
  total: number
  amountPaid: number
  /** Signed: negative when the customer paid too much. */
  balance: number
  balanceDue: number
  changeDue: number
}

export function orderLineTotal(quantity: number, unitPrice: number, discount: number): number {
  return atLeastZero(atLeastZero(quantity) * atLeastZero(unitPrice) - atLeastZero(discount))
}

/** Calculates the totals in the same way as the server. The carrier's fee isn't part of them. */
export function computeOrderTotals(input: OrderTotalsInput): OrderTotals {
  const subtotal = input.lines.reduce(
    (sum, line) => sum + orderLineTotal(line.quantity, line.unit_price, line.discount),
    0,
  )
  const discount = Math.min(atLeastZero(input.discount), subtotal)
  const isCharged = !input.is_free_shipping && input.customer_pay_fee !== false
  const shippingAmount = isCharged ? atLeastZero(input.shippingAmount) : 0
  const surcharge = atLeastZero(input.surcharge)
  const tax = atLeastZero(input.tax)
  const total = subtotal - discount + shippingAmount + surcharge + tax
  const amountPaid = atLeastZero(input.amountPaid)
  const balance = total - amountPaid
  return {
    subtotal,
    discount,
    orderDiscount: discount,
    shippingAmount,
    surcharge,
    tax,
    total,
    amountPaid,
    balance,
    balanceDue: atLeastZero(balance),
    changeDue: atLeastZero(-balance),
  }
}

function atLeastZero(amount: number | null | undefined): number {
  // `Math.max` could return -0 or NaN.
  return amount && amount > 0 ? amount : 0
}
