import { expect, test } from 'vitest'
import {
  buildTagOptions,
  formatDateOfBirth,
  formatGenderLabel,
  genderWord,
  getCustomerInitials,
  getPrimaryPhone,
  mergeConversationSummaries,
  resolveStaffName,
  splitVisibleTags,
} from './customer-texts'

test.each([
  ['doruda riv an', 'DA'],
  ['Lan', 'LA'],
  ['  ', ''],
  ['🌸 Shop', '🌸S'],
])('the initials of "%s" are "%s"', (name, initials) => {
  expect(getCustomerInitials(name)).toBe(initials)
})

test.each([
  [{ phones: [{ value: ' ', is_default: true }, { value: ' 0912 ' }], phone: '1' }, '0912'],
  [{ phones: [{ value: '1' }, { value: '2', is_default: true }] }, '2'],
  [{ phones: [], phone: ' 090 ' }, '090'],
  [{ phones: null }, ''],
])('the main phone of %j is "%s"', (customer, phone) => {
  expect(getPrimaryPhone(customer)).toBe(phone)
})

test.each([
  ['1990-05-17', '17/05/1990'],
  [' 17/05/1990 ', '17/05/1990'],
  ['05-17-90', '05-17-90'],
  [undefined, ''],
])('formats the date of birth %s as "%s"', (stored, text) => {
  expect(formatDateOfBirth(stored)).toBe(text)
})

test('shows unknown genders and staff names as they are stored', () => {
  const tOr = (key: string, otherwise: string) => (key === 'gender.male' ? 'Male' : otherwise)
  expect([' MALE ', 'divers', undefined].map((gender) => formatGenderLabel(gender, tOr))).toEqual([
    'Male',
    'divers',
    '',
  ])
  expect([' MALE ', 'Nữ', undefined].map(genderWord)).toEqual(['male', 'Nữ', ''])
  const staff = [{ id: '7', username: 'oscar' }, { id: '8' }]
  expect(['7', 'Chị Hạnh', '8', null].map((value) => resolveStaffName(value, staff))).toEqual([
    'oscar',
    'Chị Hạnh',
    '8',
    '',
  ])
})

test('limits the visible tags, and keeps the selected tag as an option', () => {
  expect(splitVisibleTags(['a', 'b', 'c'], 2)).toEqual({ visibleTags: ['a', 'b'], overflowCount: 1 })
  expect(splitVisibleTags(null)).toEqual({ visibleTags: [], overflowCount: 0 })
  expect(buildTagOptions(['VIP', 'an', 'VIP'], ' mới ')).toEqual(['an', 'mới', 'VIP'])
})

test('keeps the latest summary of each conversation, and sorts undated ones last', () => {
  const summary = (conversationId: string, hour?: number) => ({
    conversationId,
    summaryGeneratedAt: hour === undefined ? null : new Date(Date.UTC(2025, 2, 3, hour)).toISOString(),
  })
  const merged = mergeConversationSummaries([
    [summary('a', 10), summary('x'), summary('b', 12)],
    null,
    [summary('a', 11), summary('b'), summary('b', 9), summary('y')],
  ])
  expect(merged).toEqual([summary('b', 12), summary('a', 11), summary('y'), summary('x')])
})
