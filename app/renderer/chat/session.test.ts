import { expect, test } from 'vitest'
import { getSessionTitle, type Session } from './session'

const titleOf = (session: Partial<Session>) => getSessionTitle({ key: '', messageCount: 0, updated: '', ...session })

test.each([
  ['agent:sales:ws:direct:x7k2m9q4z8', 'Chat x7k2m9q4'],
  ['agent:sales:ws-user-admin-q7n5', 'Chat q7n5'],
  ['agent:sales:team:abcdefghijklmnop', 'Team abcdefghijkl'],
  ['agent:sales:cron:daily-report:morning', 'Cron daily-report:morning'],
  ['agent:sales:zalo:123456789012345678', 'zalo:123456789012345678'],
  ['agent:sales:zalo:1234567890123456789', 'zalo:1234567890123456789'],
  ['agent:sales:zalo:12345678901234567890', 'zalo:1234567890123456…'],
  ['ws-old-7', 'Chat 7'],
])('a conversation without a name is called after its key: %s', (key, title) => {
  expect(titleOf({ key })).toBe(title)
})

test('a given name comes before agent and team, these before what the server made up', () => {
  const session = { metadata: { chat_title: 'Prices', display_name: 'Lan' }, agentName: 'Mai' }
  expect(titleOf({ ...session, label: 'Tết', teamName: 'Managers' })).toBe('Tết')
  expect(titleOf({ ...session, teamName: 'Managers' })).toBe('Mai / Managers')
  expect(titleOf(session)).toBe('Prices')
  expect(titleOf({ metadata: { display_name: 'Lan' } })).toBe('Lan')
})
