import { expect, test } from 'vitest'
import type { HeartbeatTarget } from '../heartbeat/use-heartbeat'
import {
  buildPermissionScopeOptions,
  type ConfigPermission,
  fileWriterName,
  permissionMetadata,
  permissionScopeLabel,
} from './permission-rules'

const TARGETS: HeartbeatTarget[] = [
  { kind: 'group', channel: 'telegram', chatId: '-100123', title: 'Team' },
  { kind: 'direct', channel: 'telegram', chatId: '77', title: 'Lan' },
  { kind: 'group', channel: 'zalo', chatId: '9' },
]
const t = (key: string, values?: Record<string, unknown>) => (values?.id ? `User ${values.id}` : key)

test('offers groups for all types, and direct conversations for all but file writers', () => {
  const groups = [
    ['group:*', 'All Groups'],
    ['group:telegram:-100123', 'Team (-100123)'],
    ['group:zalo:9', '9'],
    ['*', 'Global (*)'],
  ]
  const optionsOf = (type: string) =>
    buildPermissionScopeOptions(type, TARGETS).map(({ value, label }) => [value, label])
  expect(optionsOf('file_writer')).toEqual(groups)
  expect(optionsOf('cron')).toEqual([['agent', 'Agent (DM)'], ...groups])
})

test.each([
  ['agent', 'permissions.scopes.agent'],
  ['group:*', 'permissions.scopes.allGroups'],
  ['*', 'permissions.scopes.global'],
  ['group:telegram:-100123', 'Team (-100123)'],
  ['group:telegram:77', 'Lan (77)'],
  ['group:telegram:78', 'group:telegram:78'],
  ['shift leads', 'shift leads'],
])('lists the scope "%s" as "%s"', (scope, label) => {
  expect(permissionScopeLabel(scope, TARGETS, t)).toBe(label)
})

test('names a file writer by the stored name, the contact, or the number', () => {
  const rule = (userId: string, displayName?: string): ConfigPermission => ({
    id: '1',
    scope: '*',
    configType: 'file_writer',
    userId,
    permission: 'allow',
    metadata: { displayName },
  })
  const resolve = (id: string) => (id === '5' ? { id, username: 'lan' } : null)
  expect(fileWriterName(rule('5', 'Lan Anh'), resolve, t)).toBe('Lan Anh')
  expect(fileWriterName(rule('5'), resolve, t)).toBe('@lan')
  expect(fileWriterName(rule('-100123', ''), resolve, t)).toBe('User -100123')
  expect(fileWriterName(rule('lan@lotus.vn'), resolve, t)).toBe('lan@lotus.vn')
})

test('stores a name only if one is known', () => {
  const contacts = { 5: { id: '5', username: 'lan' }, 6: { id: '6', display_name: '' } }
  expect(permissionMetadata('5', contacts)).toEqual({ displayName: '', username: 'lan' })
  for (const id of ['6', '7', 'constructor']) expect(permissionMetadata(id, contacts)).toBeUndefined()
  expect(permissionMetadata('5', undefined)).toBeUndefined()
})
