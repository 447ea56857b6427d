import { expect, test } from 'vitest'
import { buildInboxListParams } from '../use-conversations'
import {
  countAdvancedFilters,
  type InboxTab,
  isFiltered,
  toListFilter,
  WHOLE_INBOX,
  withoutAdvancedFilters,
  withTab,
} from './inbox-view'

const requestParams = (...given: Parameters<typeof toListFilter>) => {
  const params = buildInboxListParams(toListFilter(...given), { limit: 30, offset: 0 })
  return Object.fromEntries(Object.entries(params).filter(([, value]) => value))
}

test.each<[InboxTab, object]>([
  ['all', {}],
  ['groups', { peer_kind: 'group' }],
  ['awaiting', { awaiting_reply: '1' }],
  ['needs_staff', { handling_mode: 'human' }],
  ['mine', { assignee: 'me' }],
  ['unread', { unread_only: '1' }],
])('requests the tab "%s" with the parameters %j', (tab, params) => {
  const page = { limit: '30', offset: '0' }
  expect(requestParams(withTab(WHOLE_INBOX, tab), 'all')).toEqual({ ...page, ...params })
  expect(requestParams(withTab(WHOLE_INBOX, tab), 'zaloGroups')).toEqual({
    ...page,
    channel_type: 'zalo_personal',
    peer_kind: 'group',
    ...params,
  })
})

test('keeps filters when the tab changes, and clears only the advanced ones', () => {
  const chosen = { ...WHOLE_INBOX, search: 'lan', channelType: 'telegram', status: 'stale' }
  const needsStaff = withTab(chosen, 'needs_staff')
  expect(countAdvancedFilters(needsStaff)).toBe(2)
  expect(countAdvancedFilters({ ...needsStaff, handlingMode: 'ai' })).toBe(3)
  expect(countAdvancedFilters({ ...needsStaff, handlingMode: '' })).toBe(2)
  expect(withoutAdvancedFilters({ ...needsStaff, handlingMode: 'ai' })).toEqual({
    ...WHOLE_INBOX,
    tab: 'needs_staff',
    search: 'lan',
    handlingMode: 'human',
  })
  expect([WHOLE_INBOX, withTab(WHOLE_INBOX, 'groups'), withTab(WHOLE_INBOX, 'mine'), chosen].map(isFiltered)).toEqual([
    false,
    false,
    true,
    true,
  ])
})
