import { expect, test } from 'vitest'
import { formatMinorMoney, majorToMinor, minorToMajor, parseMoney } from './minor-money'

test.each([
  ['19.99', 'USD', 1999],
  ['19.995', 'usd ', 2000],
  ['1.005', 'USD', 100],
  ['150000', undefined, 150_000],
  [1.5, 'VND', 2],
  [12.5, '', 1250],
  ['', 'USD', 0],
  [Number.NaN, 'VND', 0],
])('majorToMinor(%s, %s) is %i', (value, currency, minor) => {
  expect(majorToMinor(value, currency)).toBe(minor)
})

test.each([
  [1999, 'EUR', 19.99],
  [12_345, 'usd', 123.45],
  [1999, 'JPY', 1999],
  [undefined, 'USD', 0],
])('minorToMajor(%s, %s) is %d', (minor, currency, major) => {
  expect(minorToMajor(minor, currency)).toBe(major)
})

test('every price up to a thousand dollars survives the conversion to dollars and back', () => {
  for (let minor = 0; minor <= 100_000; minor += 1)
    if (majorToMinor(String(minorToMajor(minor, 'USD')), 'USD') !== minor) throw new Error(`${minor} is lost`)
})

test.each([
  [150_000, 'VND', '150.000\u00a0₫'],
  [150_000, '', '150.000\u00a0₫'],
  [1999, 'USD', '$19.99'],
  [1900, ' usd ', '$19.00'],
  [1500, 'JPY', '¥1,500'],
  [undefined, undefined, '0\u00a0₫'],
  [123_456, 'U5D', '1,234.56 U5D'],
])('formatMinorMoney(%s, "%s") is "%s"', (minor, currency, text) => {
  expect(formatMinorMoney(minor, currency)).toBe(text)
})

test.each([
  ['150000', 'VND', 150_000],
  ['150.000', 'VND', 150_000],
  ['1,250,000 ₫', 'VND', 1_250_000],
  ['2e5', 'VND', 200_000],
  ['19.99', 'USD', 1999],
  ['19,99', 'USD', 1999],
  ['0.', 'USD', 0],
  ['$1,250', 'USD', 125_000],
  ['12.3450', 'USD', 1235],
  ['12.345', 'USD', Number.NaN],
  ['1,250.50', 'USD', 125_050],
  ['1.250.000,5', 'EUR', 125_000_050],
  ['-5', 'VND', -5],
  [' ', 'VND', undefined],
  ['12 000đ', 'VND', 12_000],
  ['1.2.3', 'USD', Number.NaN],
  ['12k', 'VND', Number.NaN],
  ['.', 'USD', Number.NaN],
  // Typed next to the 0 that was in the field.
  ['030.000', 'VND', 30_000],
  ['01,250.50', 'USD', 125_050],
  ['00.50', 'USD', 50],
  ['-0500', 'VND', -500],
  // Copied from a screen.
  ['1.250.000 VNĐ', 'VND', 1_250_000],
  ['€1.250,00', 'EUR', 125_000],
  ['1,250.5', 'VND', 1251],
  // Ambiguous: a digit is missing, or there is one too many.
  ['30.0000', 'VND', Number.NaN],
  ['1.250.00', 'VND', Number.NaN],
  ['0.500', 'VND', Number.NaN],
  ['1.250,500', 'VND', Number.NaN],
  ['150.00', 'VND', Number.NaN],
  ['12,5', 'VND', Number.NaN],
  ['1.250', 'USD', Number.NaN],
  ['50k', 'VND', Number.NaN],
  ['1tr', 'VND', Number.NaN],
  ['9'.repeat(30), 'VND', Number.NaN],
  ['1e999', 'USD', Number.NaN],
])('the typed amount "%s" in %s is parsed as %s', (text, currency, minor) => {
  expect(parseMoney(text, currency)).toBe(minor)
})
