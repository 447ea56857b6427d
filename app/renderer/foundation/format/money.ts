/** Wallet amounts and model prices are integers in millionths of a đồng. */
export const MICRO_VND_PER_VND = 1_000_000

type Amount = number | null | undefined

/** "$1.50", or "$0.0042" below one cent. */
export function formatUsd(amount: Amount): string {
  if (!amount) return '$0.00'
  return `$${amount.toFixed(Math.abs(amount) < 0.01 ? 4 : 2)}`
}

/** Whole đồng: "1.250.000 VNĐ". */
export function formatVnd(amount: Amount, { unit = 'VNĐ', showUnit = true } = {}): string {
  const text = vietnamese(Number.isFinite(amount) ? Number(amount) : 0, 0)
  return showUnit ? `${text} ${unit}` : text
}

/** Formats micro-đồng: "12.500 VNĐ", or "0,25 VNĐ" below one đồng. */
export function formatMicroVnd(amount: Amount): string {
  if (amount === null || amount === undefined) return '0 VNĐ'
  if (!Number.isFinite(amount)) return '—'
  const dong = amount / MICRO_VND_PER_VND
  return `${dong !== 0 && Math.abs(dong) < 1 ? vietnamese(dong, 2, 2) : vietnamese(dong, 0)} VNĐ`
}

/** Formats a price in micro-đồng for a million tokens: "4.200 VNĐ / 1M tokens". */
export function formatPricePerMillionTokens(price: Amount): string {
  const dong = Number.isFinite(price) ? Number(price) / MICRO_VND_PER_VND : 0
  return `${vietnamese(dong, dong < 10 ? 2 : 0)} VNĐ / 1M tokens`
}

function vietnamese(amount: number, maxDecimals: number, minDecimals = 0): string {
  return amount.toLocaleString('vi-VN', {
    minimumFractionDigits: minDecimals,
    maximumFractionDigits: maxDecimals,
    // Otherwise -0.4 would be shown as "-0".
    signDisplay: 'negative',
  })
}
