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
])('derives the title of an unnamed conversation from its key: %s', (key, title) => {
  expect(titleOf({ key })).toBe(title)
})

test('prefers a given name to agent and team, and these to names from the server', () => {
  const session = { metadata: { chat_title: 'Prices', display_name: 'Lan' }, agentName: 'Mai' }
  expect(titleOf({ ...session, label: 'Tết', teamName: 'Managers' })).toBe('Tết')
  expect(titleOf({ ...session, teamName: 'Managers' })).toBe('Mai / Managers')
  expect(titleOf(session)).toBe('Prices')
  expect(titleOf({ metadata: { display_name: 'Lan' } })).toBe('Lan')
})
