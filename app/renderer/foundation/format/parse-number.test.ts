import { expect, test } from 'vitest'
import { ambiguousReadings, type Decimals, parseNumber } from './parse-number'

const NO = Number.NaN

test.each<[text: string, readings: Record<Decimals, number | undefined>]>([
  ['', { none: undefined, cents: undefined, any: undefined }],
  ['35000', { none: 35_000, cents: 35_000, any: 35_000 }],
  ['35.000', { none: 35_000, cents: NO, any: NO }],
  ['\u202A35 000\u202C\u00A0₫', { none: 35_000, cents: 35_000, any: 35_000 }],
  ['1,000', { none: 1000, cents: 1000, any: NO }],
  ['1.250.000', { none: 1_250_000, cents: 1_250_000, any: 1_250_000 }],
  ['12,5', { none: NO, cents: 12.5, any: 12.5 }],
  ['1.5', { none: NO, cents: 1.5, any: 1.5 }],
  ['150.00', { none: NO, cents: 150, any: 150 }],
  ['1.125', { none: 1125, cents: NO, any: NO }],
  ['0,125', { none: NO, cents: 0.125, any: 0.125 }],
  ['1.1250', { none: NO, cents: 1.125, any: 1.125 }],
  ['1.250,5', { none: 1250.5, cents: 1250.5, any: 1250.5 }],
  ['-1.000', { none: -1000, cents: NO, any: NO }],
  // Incomplete.
  ['35.', { none: NO, cents: 35, any: 35 }],
  ['-', { none: NO, cents: NO, any: NO }],
  ['1e-7', { none: 1e-7, cents: 1e-7, any: 1e-7 }],
  ['12345678901234567890', { none: NO, cents: NO, any: NO }],
  ['0x10', { none: NO, cents: NO, any: NO }],
])('parses "%s" as %o', (text, readings) => {
  for (const [decimals, number] of Object.entries(readings))
    expect(parseNumber(text, decimals as Decimals)).toBe(number)
})

test.each([
  ['35.000', { whole: '35000', fraction: '35' }],
  ['1,250', { whole: '1250', fraction: '1.25' }],
  ['1.125', { whole: '1125', fraction: '1.1250' }],
  ['12,5', undefined],
  ['1.250.000', undefined],
  ['abc', undefined],
])('"%s" can be read as %o, and each of these readings is unambiguous', (text, meanings) => {
  expect(ambiguousReadings(text)).toEqual(meanings)
  for (const meaning of Object.values(meanings ?? {})) expect(parseNumber(meaning, 'any')).not.toBeNaN()
})
