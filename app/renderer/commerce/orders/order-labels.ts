import type { Order, OrderRecipient } from './use-orders'

/** The custom code of the order, or a short form of its id. */
export function orderCode({ id, retail_details }: Pick<Order, 'id' | 'retail_details'>): string {
  return retail_details?.custom_id || shortOrderId(id)
}

export function shortOrderId(id: string, letters = 8): string {
  return `#${id.slice(0, letters)}`
}

export function formatRecipientAddress(recipient: Partial<OrderRecipient> | null | undefined): string {
  if (!recipient) return ''
  const { address, commune, district, province } = recipient
  return [address, commune, district, province].filter(Boolean).join(', ')
}
