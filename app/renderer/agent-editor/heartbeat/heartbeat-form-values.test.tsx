import { describe, expect, test } from 'vitest'
import {
  type HeartbeatFormValues,
  heartbeatFormSchema,
  parseTimeOfDay,
  raiseToMinimum,
  toHeartbeatFormValues,
  toHeartbeatSettings,
} from './heartbeat-form-values'
import type { HeartbeatConfig, HeartbeatSettings } from './use-heartbeat'

const stored: HeartbeatConfig = {
  enabled: true,
  intervalSec: 3600,
  ackMaxChars: 0,
  maxRetries: 15,
  isolatedSession: true,
  lightContext: false,
  activeHoursStart: '8am',
  timezone: 'Asia/Tokyo',
  channel: 'operations',
  chatId: 'C02',
  model: 'atlas-small',
  providerId: 'prov-lotus',
  runCount: 4,
  suppressCount: 1,
}

test('a new heartbeat has default settings', () => {
  expect(toHeartbeatSettings(toHeartbeatFormValues(undefined, 'Asia/Ho_Chi_Minh'))).toEqual({
    enabled: false,
    intervalSec: 1800,
    ackMaxChars: 300,
    maxRetries: 2,
    isolatedSession: false,
    lightContext: false,
    timezone: 'Asia/Ho_Chi_Minh',
  })
})

describe('a stored heartbeat', () => {
  const unchanged: HeartbeatSettings = {
    enabled: true,
    intervalSec: 3600,
    ackMaxChars: 0,
    maxRetries: 15,
    isolatedSession: true,
    lightContext: false,
    activeHoursStart: '08:00',
    timezone: 'Asia/Tokyo',
    channel: 'operations',
    chatId: 'C02',
    model: 'atlas-small',
  }

  test.each<[string, Partial<HeartbeatFormValues>, Partial<HeartbeatSettings>]>([
    ['is sent unchanged', {}, {}],
    ['is sent with the name of its provider', { hbProvider: 'lotus-ai' }, { providerName: 'lotus-ai' }],
    ['is sent with whole seconds', { intervalMin: 7.33 }, { intervalSec: 440 }],
    ['is sent without emptied fields', { timezone: '', hbProvider: '', checklist: 'own way' }, { timezone: undefined }],
  ])('%s', (_, changes, sent) => {
    const values = { ...toHeartbeatFormValues(stored, 'Asia/Ho_Chi_Minh'), ...changes }
    const expected = JSON.parse(JSON.stringify({ ...unchanged, ...sent }))
    expect(toHeartbeatSettings(values, stored)).toStrictEqual(expected)
  })

  test('keeps an interval of minutes and seconds until the user changes it', () => {
    const odd = { ...stored, intervalSec: 330 }
    expect(toHeartbeatSettings(toHeartbeatFormValues(odd, 'UTC'), odd).intervalSec).toBe(330)
  })
})

test.each([
  [3, 5],
  [30, 30],
  [undefined, 5],
  [Number.NaN, Number.NaN],
  [-10, 5],
])('an interval of %s minutes becomes %s', (typed, raised) => {
  expect(raiseToMinimum(typed)).toBe(raised)
})

test.each([
  ['8', '08:00'],
  ['8:30', '08:30'],
  ['22h', '22:00'],
  ['7 h 45', '07:45'],
  ['9.15 PM', '21:15'],
  ['12am', '00:00'],
  ['24:00', undefined],
  ['8:75', undefined],
  ['morning', undefined],
])('reads "%s" as the time %s', (typed, time) => {
  expect(parseTimeOfDay(typed)).toBe(time)
})

test.each([
  [{ activeHoursEnd: 'late' }, ['activeHoursEnd']],
  [{ intervalSec: 90 }, ['intervalMin']],
  [{ ackMaxChars: -1, maxRetries: Number.NaN }, ['ackMaxChars', 'maxRetries']],
  [{ timezone: 'Asia/Hanoy' }, ['timezone']],
  [{ intervalSec: 300, ackMaxChars: 0, maxRetries: 0 }, []],
])('for %o, reports errors in %j', (changes, names) => {
  const { error } = heartbeatFormSchema.safeParse(toHeartbeatFormValues({ ...stored, ...changes }, 'UTC'))
  expect((error?.issues ?? []).map(({ path }) => path[0])).toEqual(names)
})
