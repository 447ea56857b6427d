import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import {
  type DateLike,
  formatDateTime,
  formatRelativeTime,
  formatSmartDateTime,
  ignoreZeroDate,
  NAMED_SYSTEM_ZONE,
  TIME_FORMATS,
  type TimeFormat,
} from './dates'
import { durationBetween, formatClock, formatDuration } from './durations'
import { formatMicroVnd, formatPricePerMillionTokens, formatUsd, formatVnd } from './money'
import { formatBytes, formatCount, formatFileSize, formatKilobytes, normalizeVersion } from './numbers'
import { isOwnWebSession, parseSessionKey } from './session-key'
import { isValidSlug, slugify } from './slugs'
import { createTextFilter } from './text-search'
import { isValidTimezone } from './time-zones'
import { getAllTimezoneOptions } from './timezone-options'

const HANOI = 'Asia/Ho_Chi_Minh'

describe('dates', () => {
  // 06:30 on 5 March in Hanoi.
  const now = new Date('2025-03-04T23:30:00Z')
  beforeEach(() => vi.useFakeTimers({ now }))
  afterEach(() => vi.useRealTimers())

  test('the time zone determines the day; an unknown one falls back to the system’s', () => {
    expect(formatDateTime('2025-03-04T23:30:05Z', HANOI)).toBe('Mar 5, 06:30:05 AM')
    expect(formatDateTime(now, 'Mars/Base')).toBe(formatDateTime(now))
    expect(formatDateTime(now, 'auto')).toBe(formatDateTime(now))
  })

  test('an invalid date returns an empty text in every format', () => {
    for (const date of ['someday', undefined, null, '', Number.NaN, '0001-01-01T00:00:00Z']) {
      expect(Object.values(TIME_FORMATS).map((format) => format(date, HANOI, 'en'))).toEqual(
        Object.values(TIME_FORMATS).map(() => ''),
      )
    }
    expect(['0001-01-01T00:00:00Z', null, '2025-03-04'].map(ignoreZeroDate)).toEqual([
      undefined,
      undefined,
      '2025-03-04',
    ])
  })

  const ago = (seconds: number) => now.getTime() - seconds * 1000
  const HOUR = 3600
  const DAY = 24 * HOUR
  test.each<[TimeFormat, DateLike, english: string, vietnamese: string]>([
    ['full', now, '3/5/2025, 6:30:00 AM', '06:30:00 5/3/2025'],
    ['exact', now, 'Mar 5, 2025, 06:30:00 AM', '06:30:00 5 thg 3, 2025'],
    ['minute', now, 'Mar 5, 2025, 6:30 AM', '6:30 5 thg 3, 2025'],
    ['digits', now, '03/05/2025, 06:30 AM', '06:30 05/03/2025'],
    ['brief', now, '03/05, 06:30 AM', '06:30 05-03'],
    ['day', now, '3/5/2025', '5/3/2025'],
    ['timeOfDay', now, '6:30:00 AM', '06:30:00'],
    ['chartDay', now, 'Mar 5', '5 thg 3'],
    ['chartHour', ago(6.5 * HOUR), 'Mar 5, 00:00', '00:00 5 thg 3'],
    ['dateTime', now, 'Mar 5, 06:30:00 AM', '06:30:00 5 thg 3'],
    ['smart', ago(6 * HOUR), '12:30 AM', '0:30'],
    ['smart', ago(7 * HOUR), 'Mar 4, 11:30 PM', '23:30 4 thg 3'],
    ['smart', ago(90 * DAY), 'Dec 5, 2024, 6:30 AM', '6:30 5 thg 12, 2024'],
    ['relative', ago(10), 'just now', 'vừa xong'],
    ['relative', ago(5 * 60), '5m ago', '5 phút trước'],
    ['relative', ago(3 * HOUR), '3h ago', '3 giờ trước'],
    ['relative', ago(12 * DAY), '12d ago', '12 ngày trước'],
    ['relative', ago(30 * DAY), 'Feb 3, 06:30:00 AM', '06:30:00 3 thg 2'],
    ['recent', ago(7 * DAY - 1), '6d ago', '6 ngày trước'],
    ['recent', ago(7 * DAY), '2/26/2025', '26/2/2025'],
    ['words', ago(0), 'now', 'vừa xong'],
    ['words', ago(-20), 'in 20 seconds', 'sau 20 giây nữa'],
    ['words', ago(90), '1 minute ago', '1 phút trước'],
    ['words', ago(DAY), 'yesterday', 'hôm qua'],
    ['words', ago(45 * DAY), 'last month', 'tháng trước'],
    ['words', ago(400 * DAY), 'last year', 'năm ngoái'],
    ['weeks', ago(-30), 'in 30 seconds', 'sau 30 giây nữa'],
    ['weeks', ago(DAY), 'yesterday', 'hôm qua'],
    ['weeks', ago(15 * DAY), '2 weeks ago', '2 tuần trước'],
    ['weeks', ago(6 * DAY), '6 days ago', '6 ngày trước'],
    ['weeks', ago(45 * DAY), '6 weeks ago', '6 tuần trước'],
  ])('the format "%s" shows %s as "%s" in English and "%s" in Vietnamese', (form, date, english, vietnamese) => {
    expect(TIME_FORMATS[form](date, HANOI, 'en')).toBe(english)
    expect(TIME_FORMATS[form](date, HANOI, 'vi')).toBe(vietnamese)
  })

  test('NAMED_SYSTEM_ZONE adds the name of the time zone', () => {
    const [, zone] = formatDateTime(now, NAMED_SYSTEM_ZONE).split(/ [AP]M /)
    expect(zone).toMatch(/^[A-Z]/)
    expect(formatDateTime(now, NAMED_SYSTEM_ZONE)).toBe(`${formatDateTime(now)} ${zone}`)
  })

  test.each([
    [-5, 'just now'],
    [59, 'just now'],
    [60, '1m ago'],
    [59 * 60 + 59, '59m ago'],
    [3600, '1h ago'],
    [24 * 3600, '1d ago'],
    [30 * 24 * 3600 - 1, '29d ago'],
    [30 * 24 * 3600, formatDateTime(new Date(now.getTime() - 30 * 24 * 3_600_000))],
  ])('formatRelativeTime shows %i seconds ago as "%s"', (seconds, text) => {
    expect(formatRelativeTime(now.getTime() - seconds * 1000)).toBe(text)
  })

  test('formatSmartDateTime omits the day and the year if they are the current ones in its time zone', () => {
    // Only numbers are compared, because the format depends on the system's language.
    const numbers = (date: string) => formatSmartDateTime(date, HANOI).match(/\d+/g)
    expect(numbers('2025-03-04T17:05:00Z')).toHaveLength(2)
    expect(numbers('2025-03-04T16:55:00Z')).toContain('4')
    expect(numbers('2025-03-04T16:55:00Z')).not.toContain('2025')
    expect(numbers('2024-12-31T16:55:00Z')).toEqual(expect.arrayContaining(['31', '2024']))
  })
})

test.each([
  [undefined, '—'],
  [Number.NaN, '—'],
  [999, '999ms'],
  [1000, '1.0s'],
  [59_949, '59.9s'],
  [60_000, '1m 0s'],
  [119_999, '1m 59s'],
])('formatDuration(%s) is "%s"', (duration, text) => {
  expect(formatDuration(duration)).toBe(text)
})

test.each([
  [formatDuration(0, { wholeSeconds: true }), '0s'],
  [formatDuration(45_000, { wholeSeconds: true }), '45s'],
  [formatDuration(192_000, { wholeSeconds: true }), '3m 12s'],
  [formatDuration(59_999, { decimalMinutes: true }), '60.0s'],
  [formatDuration(90_000, { decimalMinutes: true }), '1.5m'],
  [formatClock(0), '0:00'],
  [formatClock(59.9), '0:59'],
  [formatClock(725), '12:05'],
  [formatClock(3725), '1:02:05'],
  [formatClock(-5, { padded: true }), '00:00'],
  [formatClock(Number.NaN, { padded: true }), '00:00'],
  [formatClock(59, { padded: true }), '00:59'],
  [formatClock(725, { padded: true }), '12:05'],
  [formatClock(3600, { padded: true }), '01:00:00'],
  [formatClock(360_000, { padded: true }), '100:00:00'],
])('formats a duration with options: "%s"', (formatted, text) => {
  expect(formatted).toBe(text)
})

test('durationBetween returns undefined unless both dates are valid', () => {
  expect(durationBetween('2025-01-01T00:00:00Z', '2025-01-01T00:00:02Z')).toBe(2000)
  expect(durationBetween('2025-01-01T00:00:00Z', undefined)).toBeUndefined()
  expect(durationBetween('soon', '2025-01-01T00:00:02Z')).toBeUndefined()
})

test.each([
  [formatCount(undefined), '0'],
  [formatCount(999), '999'],
  [formatCount(1000), '1.0K'],
  [formatCount(2_345_678), '2.3M'],
  [formatBytes(-1), '0 B'],
  [formatBytes(1023), '1023 B'],
  [formatBytes(1536), '1.5 KB'],
  [formatBytes(5 * 1024 ** 4), '5120.0 GB'],
  [formatFileSize(3 * 1024 ** 3), '3072.0 MB'],
  [formatFileSize(52_428_800), '50.0 MB'],
  [formatKilobytes(52_428_800), '51200.0 KB'],
  [formatKilobytes(1800, 0), '2 KB'],
  [normalizeVersion(' v1.4.0 '), '1.4.0'],
  [formatUsd(undefined), '$0.00'],
  [formatUsd(0.0042), '$0.0042'],
  [formatUsd(0.01), '$0.01'],
  [formatVnd(1_250_000), '1.250.000 VNĐ'],
  [formatVnd(1_250_000.4, { unit: 'đ' }), '1.250.000 đ'],
  [formatVnd(-0.4, { showUnit: false }), '0'],
  [formatVnd(Number.NaN), '0 VNĐ'],
  [formatMicroVnd(12_500_400_000), '12.500 VNĐ'],
  [formatMicroVnd(500_000), '0,50 VNĐ'],
  [formatMicroVnd(-250_000), '-0,25 VNĐ'],
  [formatMicroVnd(0), '0 VNĐ'],
  [formatMicroVnd(undefined), '0 VNĐ'],
  [formatMicroVnd(Number.POSITIVE_INFINITY), '—'],
  [formatPricePerMillionTokens(4_200_600_000), '4.201 VNĐ / 1M tokens'],
  [formatPricePerMillionTokens(2_500_000), '2,5 VNĐ / 1M tokens'],
  [formatPricePerMillionTokens(null), '0 VNĐ / 1M tokens'],
])('formats a number as "%s"', (formatted, text) => {
  expect(formatted).toBe(text)
})

test('lists each time zone once, from west to east, with its offset', () => {
  const options = getAllTimezoneOptions()
  const values = options.map(({ value }) => value)
  expect(new Set(values).size).toBe(values.length)
  expect(options.filter(({ value }) => value === 'UTC').map(({ label }) => label)).toEqual(['UTC+0'])
  expect(options.find(({ label }) => label.startsWith('Asia/Tokyo'))?.label).toBe('Asia/Tokyo (UTC+9)')
  expect(options.find(({ label }) => label.startsWith('Asia/Kabul'))?.label).toBe('Asia/Kabul (UTC+4:30)')
  expect(options.find(({ label }) => label.startsWith('Pacific/Marquesas'))?.label).toBe('Pacific/Marquesas (UTC-9:30)')
  expect(values.indexOf('America/Lima')).toBeLessThan(values.indexOf('UTC'))
  expect(values.indexOf('UTC')).toBeLessThan(values.indexOf('Asia/Tokyo'))
  expect([isValidTimezone(' Asia/Tokyo '), isValidTimezone(''), isValidTimezone('Mars/Base')]).toEqual([
    true,
    false,
    false,
  ])
})

test.each([
  ['Ho Chi Minh', 'Asia/Ho_Chi_Minh'],
  ['ho_chi_minh', 'Asia/Ho_Chi_Minh'],
  ['Hanoi', 'Asia/Ho_Chi_Minh'],
  ['Hà Nội', 'Asia/Ho_Chi_Minh'],
  ['saigon', 'Asia/Ho_Chi_Minh'],
  ['Vietnam', 'Asia/Ho_Chi_Minh'],
  ['Kiev', 'Europe/Kyiv'],
  ['new york', 'America/New_York'],
  ['Los Angeles', 'America/Los_Angeles'],
  ['Kolkata', 'Asia/Kolkata'],
])('"%s" finds the time zone %s', (typed, zone) => {
  const matchesSearch = createTextFilter(typed)
  const found = getAllTimezoneOptions().filter(({ label, alias }) => matchesSearch(label, alias))
  expect(found.map(({ value }) => value)).toEqual([zone])
})

test.each([
  ['Cà phê sữa đá', 'ca-phe-sua-da', true],
  ['  ĐÀ LẠT -- Số 1! ', 'da-lat-so-1', true],
  ['-a-', 'a', true],
  ['日本', '', false],
])('slugify("%s") is "%s"', (text, slug, valid) => {
  expect(slugify(text)).toBe(slug)
  expect(isValidSlug(slug)).toBe(valid)
})

test('a slug neither starts nor ends with a hyphen', () => {
  expect(['a-b', '-a', 'a-', 'A', 'a_b'].map(isValidSlug)).toEqual([true, false, false, false, false])
})

test.each([
  ['agent:barista:ws:direct:7', { agentId: 'barista', scope: 'ws:direct:7' }],
  ['agent:barista:team:t1:zalo', { agentId: 'barista', scope: 'team:t1:zalo', teamId: 't1' }],
  ['agent:barista:team', { agentId: 'barista', scope: 'team' }],
  ['agent:barista', { agentId: '', scope: 'agent:barista' }],
  ['cron:a:b', { agentId: '', scope: 'cron:a:b' }],
])('parseSessionKey("%s")', (key, parsed) => {
  expect(parseSessionKey(key)).toEqual(parsed)
})

test('isOwnWebSession recognizes the user’s own chat by the user id in the key', () => {
  expect(isOwnWebSession('agent:barista:ws-u1-99', 'u1')).toBe(true)
  expect(isOwnWebSession('agent:barista:ws-u12-99', 'u1')).toBe(false)
  expect(isOwnWebSession('agent:barista:ws:direct:99', 'u1')).toBe(true)
  expect(isOwnWebSession('agent:barista:ws:direct:99', undefined)).toBe(false)
})
