import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { translatorReady } from '../texts/translator'
import { toast, useToastStore } from './toast-store'
import { useUiStore } from './ui-store'

beforeAll(() => translatorReady)
beforeEach(() => {
  vi.useFakeTimers()
  useToastStore.setState({ toasts: [] })
})
afterEach(() => vi.useRealTimers())

const shown = () => useToastStore.getState().toasts.map(({ variant, title, message }) => [variant, title, message])

test('a toast replaces errors with readable texts, and keeps other messages', () => {
  toast.success('Saved', '2 rows not found')
  toast.error('Not saved', 'Agent not found')
  toast.info('Note', new Error('Failed to fetch'))
  expect(shown()).toEqual([
    ['success', 'Saved', '2 rows not found'],
    ['destructive', 'Not saved', expect.stringContaining('no longer exists')],
    ['default', 'Note', expect.stringContaining('Cannot connect')],
  ])
})

test('shows at most three toasts, each for its own duration', () => {
  toast.warning('1')
  toast.error('2', '', { duration: 9000 })
  toast.info('3')
  toast.success('4')
  expect(shown().map(([, title]) => title)).toEqual(['2', '3', '4'])
  vi.advanceTimersByTime(4000)
  expect(shown()).toEqual([['destructive', '2', '']])
  vi.advanceTimersByTime(5000)
  expect(shown()).toEqual([])
})

test('replaces invalid preferences with defaults, and keeps the others', () => {
  const stored = { theme: 'neon', pageSize: 'many', agentsViewMode: 'grid', timezone: 'Asia/Tokyo', language: 'fr' }
  localStorage.setItem('tavelmir:ui', JSON.stringify({ state: stored, version: 0 }))
  window.dispatchEvent(new StorageEvent('storage', { key: 'tavelmir:ui' }))
  expect(useUiStore.getState()).toMatchObject({
    theme: 'system',
    pageSize: 20,
    agentsViewMode: 'card',
    timezone: 'Asia/Tokyo',
    language: 'en',
  })
})

test('applies a preference that was changed in another tab, and doesn’t overwrite it', () => {
  useUiStore.getState().setTheme('dark')
  const others = { ...useUiStore.getState(), theme: 'system', pageSize: 50 }
  localStorage.setItem('tavelmir:ui', JSON.stringify({ state: others, version: 0 }))
  window.dispatchEvent(new StorageEvent('storage', { key: 'tavelmir:ui' }))
  useUiStore.getState().setSidebarCollapsed(true)
  const stored = JSON.parse(localStorage.getItem('tavelmir:ui') ?? '')
  expect(stored.state).toMatchObject({ theme: 'system', pageSize: 50, sidebarCollapsed: true })
})

test('applies the chosen theme to the page', () => {
  useUiStore.getState().setTheme('dark')
  expect(document.documentElement.classList.contains('dark')).toBe(true)
  useUiStore.getState().setTheme('light')
  expect(document.documentElement.classList.contains('dark')).toBe(false)
})
