import { beforeEach, expect, test, vi } from 'vitest'
import { useAuthStore } from '@/foundation/session/auth-store'
import { LOG_BUFFER_LIMIT, useLogStore } from './log-store'

const { appendLog, clearLogs } = useLogStore.getState()
const write = (...messages: (string | number)[]) => {
  for (const message of messages) appendLog({ timestamp: 0, level: 'info', message: String(message) })
}
const shown = () => useLogStore.getState().logs.map(({ message }) => message)

beforeEach(() => {
  vi.useFakeTimers()
  clearLogs()
  return () => vi.useRealTimers()
})

test('keeps the newest entries in order', () => {
  write(...Array.from({ length: 3 * LOG_BUFFER_LIMIT + 1 }, (_, index) => index))
  vi.runAllTimers()
  write('last')
  vi.runAllTimers()
  expect(shown()).toHaveLength(LOG_BUFFER_LIMIT)
  expect(shown().slice(-2)).toEqual([String(3 * LOG_BUFFER_LIMIT), 'last'])
})

test('clearing also removes buffered entries, but not later ones', () => {
  write('old')
  clearLogs()
  write('new')
  vi.runAllTimers()
  expect(shown()).toEqual(['new'])
})

test('clears everything when another user signs in', () => {
  useAuthStore.setState({ userId: 'one' })
  write('for one')
  vi.runAllTimers()
  useLogStore.setState({ tailing: true, level: 'debug' })
  useAuthStore.setState({ userId: 'two' })
  expect(useLogStore.getState()).toMatchObject({ logs: [], tailing: false, level: 'info' })
})
