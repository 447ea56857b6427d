import { act, type ReactNode } from 'react'
import { createRoot, type Root } from 'react-dom/client'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useUiStore } from '../session/ui-store'
import { LocalTime } from './local-time'

const NOON = new Date('2025-03-04T12:00:00Z')

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true)
  vi.useFakeTimers({ now: NOON })
  useUiStore.setState({ language: 'en', timezone: 'Asia/Tokyo' })
})
afterEach(() => {
  act(() => root.unmount())
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

let root: Root

function render(content: ReactNode) {
  const page = document.createElement('div')
  root = createRoot(page)
  act(() => root.render(content))
  return page
}

test('shows a date in the user’s time zone and language, with the full date as tooltip', () => {
  const page = render(<LocalTime date={NOON.getTime()} form="smart" />)
  const time = page.querySelector('time')
  expect(time?.dateTime).toBe('2025-03-04T12:00:00.000Z')
  expect([time?.textContent, time?.title]).toEqual(['9:00 PM', 'Mar 4, 2025, 09:00:00 PM'])

  act(() => useUiStore.setState({ timezone: 'Asia/Ho_Chi_Minh' }))
  expect([time?.textContent, time?.title]).toEqual(['7:00 PM', 'Mar 4, 2025, 07:00:00 PM'])

  act(() => useUiStore.setState({ language: 'vi' }))
  expect([time?.textContent, time?.title]).toEqual(['19:00', '19:00:00 4 thg 3, 2025'])
})

test('names the system’s time zone if the user has chosen another one', () => {
  const own = new Intl.DateTimeFormat().resolvedOptions().timeZone
  useUiStore.setState({ timezone: 'Pacific/Marquesas' })
  const page = render(<LocalTime date={NOON} form="dateTime" zone="system" />)
  expect(page.textContent).toMatch(/^Mar \d, \d\d:\d\d:00 [AP]M [A-Z]/)
  act(() => useUiStore.setState({ timezone: own }))
  expect(page.textContent).toMatch(/^Mar \d, \d\d:\d\d:00 [AP]M$/)
})

test('updates hundreds of relative times with a single timer, which stops with the last of them', () => {
  const rows = Array.from({ length: 300 }, (_, row) => NOON.getTime() - row)
  const page = render(rows.map((date) => <LocalTime key={date} date={date} form="relative" />))
  expect(vi.getTimerCount()).toBe(1)
  expect(page.textContent).toBe('just now'.repeat(300))
  act(() => vi.advanceTimersByTime(3 * 60_000))
  expect(page.textContent).toBe('3m ago'.repeat(300))
  act(() => root.unmount())
  expect(vi.getTimerCount()).toBe(0)
})

test('shows the replacement for an invalid date', () => {
  const page = render(
    <>
      <LocalTime date="0001-01-01T00:00:00Z" none="Never" /> <LocalTime date="soon" none="-" />
      <LocalTime date={undefined} />
    </>,
  )
  expect(page.textContent).toBe('Never -')
})
