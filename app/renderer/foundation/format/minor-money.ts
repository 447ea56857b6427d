/*
 * Prices and order totals are integers in the smallest unit of their currency: 150000 for 150.000 ₫, 1999 for $19.99.
 * (Wallet amounts and model prices have another unit: see `foundation/format/money.ts`.)
 */

import { parseNumber } from './parse-number'

type Amount = number | null | undefined

const WITHOUT_DECIMALS = ['VND', 'JPY', 'KRW']

function isZeroDecimalCurrency(currency = 'VND'): boolean {
  return WITHOUT_DECIMALS.includes(codeOf(currency))
}

/** Converts from the smallest unit: 1999 is 19.99 in USD and 1999 in VND. */
export function minorToMajor(amount: Amount, currency = 'VND'): number {
  if (typeof amount !== 'number' || Number.isNaN(amount)) return 0
  return isZeroDecimalCurrency(currency) ? amount : amount / 100
}

/**
 * Converts to the smallest unit, rounded. An invalid number returns 0. Of a text only the number at its beginning
 * counts.
 */
export function majorToMinor(value: number | string, currency = 'VND'): number {
  const major = typeof value === 'string' ? Number.parseFloat(value) : value
  if (!Number.isFinite(major)) return 0
  return Math.round(isZeroDecimalCurrency(currency) ? major : major * 100)
}

/**
 * Parses an amount that the user typed or pasted, and returns it in the smallest unit. Returns undefined for an empty
 * text, and NaN for an invalid or ambiguous one: "1.250" USD could be 1250 or 1.25 dollars.
 */
export function parseMoney(text: string, currency = 'VND'): number | undefined {
  const major = parseNumber(text, isZeroDecimalCurrency(currency) ? 'none' : 'cents')
  if (major === undefined || Number.isNaN(major)) return major
  const minor = majorToMinor(major, currency)
  // Larger numbers aren't exact.
  return Number.isSafeInteger(minor) ? minor : Number.NaN
}

/** "150.000 ₫", "$19.99". The default currency is VND. */
export function formatMinorMoney(amount: Amount, currency?: string | null, locale?: string): string {
  const code = codeOf(currency || 'VND')
  const value = minorToMajor(amount, code)
  try {
    return formatterOf(code, locale ?? (code === 'VND' ? 'vi-VN' : 'en-US')).format(value)
  } catch {
    // `Intl` rejects an invalid currency code.
    return `${value.toLocaleString()} ${code}`
  }
}

/** The amount without its currency, in the system's number format: "150,000", "19.99". */
export function formatPlainMoney(amount: Amount, currency = 'VND'): string {
  const decimals = isZeroDecimalCurrency(currency) ? 0 : 2
  return minorToMajor(amount, currency).toLocaleString(undefined, { minimumFractionDigits: decimals })
}

function codeOf(currency: string): string {
  return currency.trim().toUpperCase()
}

/** Cached, because creating a formatter costs far more than using it, and a list shows hundreds of prices. */
const formatters = new Map<string, Intl.NumberFormat>()

function formatterOf(currency: string, locale: string): Intl.NumberFormat {
  const key = `${currency} ${locale}`
  let made = formatters.get(key)
  if (!made) {
    const decimals = isZeroDecimalCurrency(currency) ? 0 : 2
    made = new Intl.NumberFormat(locale, {
      style: 'currency',
      currency,
      minimumFractionDigits: decimals,
      maximumFractionDigits: decimals,
    })
    formatters.set(key, made)
  }
  return made
}
