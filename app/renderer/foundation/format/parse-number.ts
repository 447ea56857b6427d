/** The decimals that a field accepts. */
export type Decimals = 'none' | 'cents' | 'any'

/**
 * Parses a number that the user typed. Returns undefined for an empty text, and NaN for an invalid or ambiguous one.
 *
 * In fields for whole numbers, points and commas separate thousands ("35.000"). Otherwise a single one starts the
 * decimals ("12,5"), and a text such as "1.250" is ambiguous.
 */
export function parseNumber(text: string, decimals: Decimals): number | undefined {
  const typed = bareNumber(text)
  if (typed === '') return undefined
  const last = Math.max(typed.lastIndexOf('.'), typed.lastIndexOf(','))
  const isAlone = typed.indexOf(typed[last] ?? '') === last
  const isGrouped = GROUPED.test(typed)
  const isSure = decimals === 'none' || !isAlone || (decimals === 'cents' && typed[last] === ',')
  if (isGrouped && !isSure) return Number.NaN

  const whole = last < 0 || (isGrouped && isSure) ? typed : typed.slice(0, last)
  const rest = typed.slice(whole.length)
  const isWholeGrouped = GROUPED.test(whole)
  if (/[.,]/.test(whole) && !isWholeGrouped) return Number.NaN
  // A digit is missing or superfluous: "1.250.00", or "150.00" in a field for whole numbers, could mean 150 or 150000.
  if (rest && (!isAlone || (decimals === 'none' && (!isWholeGrouped || /^.\d{3}/.test(rest))))) return Number.NaN
  const plain = whole.replace(/[.,]/g, '') + rest.replace(',', '.')
  // `Number` alone would also accept "0x10".
  const number = /^-?(\d+(\.\d*)?|\.\d+)(e[+-]?\d+)?$/i.test(plain) ? Number(plain) : Number.NaN
  // Larger numbers aren't exact.
  return Math.abs(number) <= Number.MAX_SAFE_INTEGER ? number : Number.NaN
}

/**
 * Returns both readings of an ambiguous text, written unambiguously: for "1,250" these are "1250" and "1.25". For
 * fields that accept decimals.
 */
export function ambiguousReadings(text: string): { whole: string; fraction: string } | undefined {
  const typed = bareNumber(text)
  const parts = typed.split(/[.,]/)
  if (parts.length !== 2 || !GROUPED.test(typed)) return
  const fraction = String(Number(parts.join('.')))
  return { whole: parts.join(''), fraction: GROUPED.test(fraction) ? `${fraction}0` : fraction }
}

/** Thousands with the same separator throughout, such as "1.250.000". */
const GROUPED = /^-?[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*$/

function bareNumber(text: string): string {
  // The text may contain invisible characters if it was pasted, and leading zeros if the user typed next to the "0"
  // that was in the field.
  return text.replace(/[\s\p{Sc}\p{Cf}]|vn[dđ]|đ/giu, '').replace(/^(-?)0+(?=\d)/, '$1')
}
