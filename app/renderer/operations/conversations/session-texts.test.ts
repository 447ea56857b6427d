import { expect, test } from 'vitest'
import type { ChatMessage } from '@/chat/chat-message'
import {
  contextPercent,
  isSystemMessage,
  isVisibleSessionMessage,
  searchSessions,
  sessionTitle,
  splitSystemMessage,
} from './session-texts'

test.each([
  [44_625, 60],
  [63_750, 85],
  [80_000, 100],
  [30_000, 40],
])('%i tokens fill the context of 100,000 tokens to %i percent', (tokens, percent) => {
  expect(contextPercent(tokens, 100_000)).toBe(percent)
})

test('titles a session by chat or person, then by its label, and finds it by any of them', () => {
  const session = { key: 'agent:care:zalo:direct:7', messageCount: 1, updated: '', label: 'Complaint' }
  expect(sessionTitle(session)).toBe('Complaint')
  expect(sessionTitle({ ...session, label: '' })).toBe('zalo:direct:7')
  expect(sessionTitle({ ...session, metadata: { display_name: 'Lan' } })).toBe('Lan')
  expect(searchSessions('complain')(session)).toBe(true)
  expect(searchSessions('lanphu')({ ...session, metadata: { username: 'LanPhuNhuan' } })).toBe(true)
  expect(searchSessions('lan')(session)).toBe(false)
})

test.each<[Partial<ChatMessage>, boolean]>([
  [{ role: 'assistant', thinking: 'hm' }, true],
  [{ role: 'assistant', tool_calls: [{ id: '1', name: 'read' }] }, true],
  [{ role: 'assistant', thinking: ' ' }, false],
  [{ role: 'user', content: ' \n' }, false],
  [{ role: 'tool', content: 'found' }, false],
])('%j is visible: %s', (message, isVisible) => {
  expect(isVisibleSessionMessage({ role: 'user', content: '', timestamp: 0, ...message })).toBe(isVisible)
})

test.each([
  ['[System Message]  Compacted\nby 40 %\n', { headline: 'Compacted', body: 'by 40 %' }],
  ['  [System Message]', { headline: '', body: '' }],
  ['[System] restarted', { headline: '[System] restarted', body: '' }],
])('splits the system message %j into %j', (content, parts) => {
  expect(isSystemMessage({ role: 'user', content, timestamp: 0 })).toBe(true)
  expect(splitSystemMessage(content)).toEqual(parts)
})
