/** How far the numbers of a field go behind their decimal sign. */
export type Decimals = 'none' | 'cents' | 'any'

/**
 * The number that a person means: undefined for nothing, NaN for what is no number or could mean two. Points and commas
 * part thousands where numbers are whole, as in "35.000", and else begin a fraction, as in "12,5".
 */
export function readNumber(text: string, decimals: Decimals): number | undefined {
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
  // "1.250.00" has a digit too few or too many, and so has "150.00" of what is whole: neither 150 nor 150000 will do.
  if (rest && (!isAlone || (decimals === 'none' && (!isWholeGrouped || /^.\d{3}/.test(rest))))) return Number.NaN
  const plain = whole.replace(/[.,]/g, '') + rest.replace(',', '.')
  // `Number` alone would also read "0x10".
  const number = /^-?(\d+(\.\d*)?|\.\d+)(e[+-]?\d+)?$/i.test(plain) ? Number(plain) : Number.NaN
  // Beyond that, numbers lose their last digits.
  return Math.abs(number) <= Number.MAX_SAFE_INTEGER ? number : Number.NaN
}

/** How both meanings of a text such as "1.250" are written beyond doubt, where numbers may have fractions. */
export function bothMeanings(text: string): { whole: string; fraction: string } | undefined {
  const typed = bareNumber(text)
  const parts = typed.split(/[.,]/)
  if (parts.length !== 2 || !GROUPED.test(typed)) return
  const fraction = String(Number(parts.join('.')))
  return { whole: parts.join(''), fraction: GROUPED.test(fraction) ? `${fraction}0` : fraction }
}

/** By one sign throughout. */
const GROUPED = /^-?[1-9]\d{0,2}([.,])\d{3}(\1\d{3})*$/

function bareNumber(text: string): string {
  // Who types into a field that holds "0" may leave that in front. From a chat come marks that nobody sees.
  return text.replace(/[\s\p{Sc}\p{Cf}]|vn[dđ]|đ/giu, '').replace(/^(-?)0+(?=\d)/, '$1')
}
