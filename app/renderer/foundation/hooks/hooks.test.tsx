import { act } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { formatRelativeTime } from '../format/dates'
import { useUiStore } from '../session/ui-store'
import { renderDataHook } from '../testing/render-data-hook'
import { useClipboard } from './use-clipboard'
import { useDebouncedCallback } from './use-debounced-callback'
import { useDeferredLoading } from './use-deferred-loading'
import { useMinLoading } from './use-min-loading'
import { usePagination } from './use-pagination'
import { usePortalDropdownClose } from './use-portal-dropdown-close'
import { useTickingText } from './use-ticking-text'

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/** Renders a hook with an input. `with` and `hide` render it again with another one, shown or hidden. */
function run<Input, Result>(useHook: (input: Input) => Result, first: Input) {
  let input = first
  const hook = renderDataHook(() => useHook(input))
  const render = (mode: 'visible' | 'hidden') => (next: Input) => {
    input = next
    hook.render(mode)
  }
  return Object.assign(hook, { with: render('visible'), hide: render('hidden') })
}

const pass = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds))

test('useDeferredLoading ignores a short load and shows a longer one for a minimum time', () => {
  const hook = run<boolean, boolean>(useDeferredLoading, true)
  pass(199)
  expect(hook.now).toBe(false)
  hook.with(false)
  pass(1000)
  expect(hook.now).toBe(false)

  hook.with(true)
  pass(200)
  expect(hook.now).toBe(true)
  hook.with(false)
  pass(399)
  expect(hook.now).toBe(true)
  pass(1)
  expect(hook.now).toBe(false)
})

test('useMinLoading is true at once and stays true for a while after loading has ended', () => {
  const hook = run<boolean, boolean>(useMinLoading, false)
  hook.with(true)
  expect(hook.now).toBe(true)
  hook.with(false)
  pass(599)
  expect(hook.now).toBe(true)
  pass(1)
  expect(hook.now).toBe(false)
})

test('useDebouncedCallback calls the latest callback once, never after unmounting', () => {
  const first = vi.fn()
  const second = vi.fn()
  const hook = run((callback: (value: string) => void) => useDebouncedCallback(callback, 100), first)
  hook.now('a')
  pass(99)
  hook.now('b')
  hook.with(second)
  pass(100)
  expect([first.mock.calls, second.mock.calls]).toEqual([[], [['b']]])
  hook.now('c')
  hook.hide(second)
  pass(1000)
  expect(second).toHaveBeenCalledTimes(1)
  hook.with(second)
  pass(100)
  expect(second.mock.calls).toEqual([['b'], ['c']])
  hook.now('d')
  hook.stop()
  pass(1000)
  expect(second).toHaveBeenCalledTimes(2)
})

test('usePagination never exceeds the last page and stores the page size', () => {
  const rows = (count: number) => Array.from({ length: count }, (_, index) => index)
  const hook = run(usePagination<number>, rows(45))
  act(() => hook.now.setPage(99))
  expect(hook.now).toMatchObject({ pageItems: [40, 41, 42, 43, 44], pagination: { page: 3, totalPages: 3, total: 45 } })
  hook.with(rows(25))
  expect(hook.now.pagination.page).toBe(2)
  hook.with([])
  expect(hook.now).toMatchObject({ pageItems: [], pagination: { page: 1, totalPages: 1 } })
  hook.with(rows(300))
  act(() => hook.now.setPageSize(100))
  expect(hook.now.pagination).toEqual({ page: 1, pageSize: 100, total: 300, totalPages: 3 })
  expect(JSON.parse(localStorage.getItem('tavelmir:ui') ?? '{}').state.pageSize).toBe(100)
  act(() => useUiStore.getState().setPageSize(20))
})

test('useClipboard reports "copied" only after a successful copy', async () => {
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  const hook = run(useClipboard, 2000)
  await act(() => hook.now.copy('a'))
  expect(hook.now.copied).toBe(true)
  pass(1500)
  await act(() => hook.now.copy('b'))
  pass(1999)
  expect(hook.now.copied).toBe(true)
  pass(1)
  expect(hook.now.copied).toBe(false)
  await act(() => hook.now.copy('b'))
  hook.hide(2000)
  hook.with(2000)
  pass(2000)
  expect(hook.now.copied).toBe(false)

  writeText.mockRejectedValue(new Error('refused'))
  const command = vi.fn(() => false)
  document.execCommand = command
  await act(() => hook.now.copy('c'))
  expect(hook.now.copied).toBe(false)
  command.mockReturnValue(true)
  await act(() => hook.now.copy('c'))
  expect(hook.now.copied).toBe(true)
  expect(document.querySelector('textarea')).toBeNull()
})

test('usePortalDropdownClose closes on outside events, but not on the click that opened the list', () => {
  const field = document.createElement('input')
  const outside = document.createElement('button')
  document.body.append(field, outside)
  const onClose = vi.fn()
  const ignore = [{ current: field }]
  const hook = run<boolean, void>(
    (open) => usePortalDropdownClose({ open, onClose, ignore, closeOnResize: false }),
    true,
  )
  const press = (element: Element) => element.dispatchEvent(new Event('pointerdown', { bubbles: true }))

  press(outside)
  expect(onClose).not.toHaveBeenCalled()
  pass(1)
  press(field)
  window.dispatchEvent(new Event('resize'))
  expect(onClose).not.toHaveBeenCalled()
  press(outside)
  outside.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  outside.dispatchEvent(new Event('scroll'))
  expect(onClose).toHaveBeenCalledTimes(3)
  hook.with(false)
  press(outside)
  expect(onClose).toHaveBeenCalledTimes(3)
})

test('useTickingText updates a relative time while it is shown', () => {
  const age = run((date: number) => useTickingText(() => formatRelativeTime(date)), Date.now())
  expect(age.now).toBe('just now')
  act(() => vi.advanceTimersByTime(5 * 60_000))
  expect(age.now).toBe('5m ago')
  age.stop()
})
