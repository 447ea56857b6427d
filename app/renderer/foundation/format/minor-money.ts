/*
 * Prices and order sums are whole numbers of their currency's smallest unit: 150000 for 150.000 ₫, 1999 for $19.99.
 * (Wallet amounts and model prices are counted otherwise: see `foundation/format/money.ts`.)
 */

import { readNumber } from './read-number'

type Amount = number | null | undefined

const WITHOUT_DECIMALS = ['VND', 'JPY', 'KRW']

function isZeroDecimalCurrency(currency = 'VND'): boolean {
  return WITHOUT_DECIMALS.includes(codeOf(currency))
}

/** 1999 is 19.99 in USD and 1999 in VND. */
export function minorToMajor(amount: Amount, currency = 'VND'): number {
  if (typeof amount !== 'number' || Number.isNaN(amount)) return 0
  return isZeroDecimalCurrency(currency) ? amount : amount / 100
}

/** The nearest whole number of smallest units; 0 for what is no number. Of a text, the number at its beginning counts. */
export function majorToMinor(value: number | string, currency = 'VND'): number {
  const major = typeof value === 'string' ? Number.parseFloat(value) : value
  if (!Number.isFinite(major)) return 0
  return Math.round(isZeroDecimalCurrency(currency) ? major : major * 100)
}

/**
 * An amount as a person types or pastes it, in smallest units: undefined for nothing, NaN for what is no amount, or none
 * that can be told for sure.
 */
export function readMoney(text: string, currency = 'VND'): number | undefined {
  const major = readNumber(text, isZeroDecimalCurrency(currency) ? 'none' : 'cents')
  if (major === undefined || Number.isNaN(major)) return major
  const minor = majorToMinor(major, currency)
  // Beyond that, numbers lose their last digits.
  return Number.isSafeInteger(minor) ? minor : Number.NaN
}

/** "150.000 ₫", "$19.99". Without a currency the amount counts as đồng. */
export function formatMinorMoney(amount: Amount, currency?: string | null, locale?: string): string {
  const code = codeOf(currency || 'VND')
  const value = minorToMajor(amount, code)
  try {
    return formatterOf(code, locale ?? (code === 'VND' ? 'vi-VN' : 'en-US')).format(value)
  } catch {
    // Not the code of a currency.
    return `${value.toLocaleString()} ${code}`
  }
}

/** The number alone, as the user's system writes it: "150,000", "19.99". */
export function formatPlainMoney(amount: Amount, currency = 'VND'): string {
  const decimals = isZeroDecimalCurrency(currency) ? 0 : 2
  return minorToMajor(amount, currency).toLocaleString(undefined, { minimumFractionDigits: decimals })
}

function codeOf(currency: string): string {
  return currency.trim().toUpperCase()
}

/** Making a formatter costs far more than using it, and a list shows hundreds of prices. */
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
