import { beforeEach, describe, expect, it, vi } from 'vitest'
import { useAuthStore } from '@/foundation/session/auth-store'
import { MAX_CACHED_CHAT_SESSIONS, readSession, useChatStore } from './chat-store'

const store = () => useChatStore.getState()
const keys = () => [...store().sessions.keys()]

beforeEach(() => {
  useChatStore.setState({ sessions: new Map() })
  vi.useFakeTimers({ now: 1000 })
  return () => vi.useRealTimers()
})

function fill(count: number) {
  for (let index = 0; index < count; index++) {
    vi.advanceTimersByTime(1)
    store().updateSessionMessages(`s${index}`, (messages) => messages)
  }
}

describe('the limit of kept conversations', () => {
  it('evicts the least recently used one, but never a running one', () => {
    fill(MAX_CACHED_CHAT_SESSIONS)
    store().setSessionRunning('s0', true)
    vi.advanceTimersByTime(1)
    store().touchSessionEvent('s1')
    store().setSessionHistory('new', [], [], false, null)
    expect(keys()).toHaveLength(MAX_CACHED_CHAT_SESSIONS)
    expect(keys()).not.toContain('s2')
    expect(keys()).toEqual(expect.arrayContaining(['s0', 's1', 'new']))
  })

  it('evicts the only idle one when all others are running, even if it is the newest', () => {
    fill(MAX_CACHED_CHAT_SESSIONS)
    for (const key of keys()) store().setSessionRunning(key, true)
    store().updateSessionMessages('new', () => [])
    expect(keys()).not.toContain('new')
  })

  it('is only enforced when messages are written', () => {
    fill(MAX_CACHED_CHAT_SESSIONS)
    store().setSessionStream('new', 'a')
    expect(keys()).toHaveLength(MAX_CACHED_CHAT_SESSIONS + 1)
  })
})

it('keeps lists and the pagination cursor when given null, but clears the state of a run', () => {
  store().setSessionHistory('a', [], [], true, 'cursor')
  store().setSessionHistory('a', [], [], false, null)
  store().setSessionStream('a', 'text')
  store().setSessionStream('a', null)
  expect(readSession('a')).toMatchObject({ hasMore: false, oldestCursor: 'cursor', streamText: null })
})

it('is cleared when another workspace is chosen', () => {
  useAuthStore.setState({ userId: 'u', tenantSlug: 'one' })
  fill(2)
  useAuthStore.setState({ tenantSlug: 'two' })
  expect(keys()).toEqual([])
})

it('treats keys that are names of built-in properties as missing', () => {
  expect(readSession('constructor').messages).toEqual([])
})
