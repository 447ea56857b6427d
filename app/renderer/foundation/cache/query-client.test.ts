import { focusManager, QueryObserver } from '@tanstack/react-query'
import { afterEach, expect, test, vi } from 'vitest'
import { useAuthStore } from '@/foundation/session/auth-store'
import { queryClient } from './query-client'
import { queryKeys } from './query-keys'

const owner = { token: 'a', refreshToken: 'b', userId: 'owner', senderID: '', isPlatformAdmin: false }

afterEach(() => useAuthStore.getState().clear())

test.each([
  ['a sign-out', () => useAuthStore.getState().clear()],
  ['a change of user', () => useAuthStore.getState().signIn({ ...owner, userId: 'viewer' })],
  ['a change of workspace', () => useAuthStore.getState().chooseTenant('river-books')],
])('removes all cached data after %s', async (_name, leave) => {
  useAuthStore.getState().signIn(owner)
  useAuthStore.getState().chooseTenant('lotus-coffee')
  queryClient.setQueryData(queryKeys.orders.all, ['order'])
  const shown = new QueryObserver(queryClient, { queryKey: queryKeys.agents.all, queryFn: () => ['agent'] })
  const stop = shown.subscribe(() => {})
  await shown.refetch()
  expect(shown.getCurrentResult().data).toEqual(['agent'])

  leave()
  expect(shown.getCurrentResult().data).toBeUndefined()
  expect(queryClient.getQueryData(queryKeys.orders.all)).toBeUndefined()
  // The new connection invalidates all queries, which refetches the active ones.
  await queryClient.invalidateQueries()
  expect(shown.getCurrentResult().data).toEqual(['agent'])
  stop()
})

test.each([0, 300_000])('keeps the data of a hidden screen until the reconnect, with a gcTime of %i', (gcTime) => {
  vi.useFakeTimers()
  const queryKey = ['trace', gcTime]
  const screen = new QueryObserver(queryClient, { queryKey, gcTime, enabled: false })
  const show = () => screen.subscribe(() => {})
  useAuthStore.setState({ isOffline: false })
  const hide = show()
  queryClient.setQueryData(queryKey, 'steps')

  useAuthStore.setState({ isOffline: true })
  hide()
  vi.advanceTimersByTime(3_600_000)
  expect(queryClient.getQueryData(queryKey)).toBe('steps')

  useAuthStore.setState({ isOffline: false })
  const leave = show()
  vi.advanceTimersByTime(3_600_000)
  expect(queryClient.getQueryData(queryKey)).toBe('steps')
  leave()
  vi.advanceTimersByTime(3_600_000)
  expect(queryClient.getQueryData(queryKey)).toBeUndefined()
  vi.useRealTimers()
})

test('keeps the cache after a token refresh and the first choice of a workspace', () => {
  useAuthStore.getState().signIn(owner)
  queryClient.setQueryData(queryKeys.orders.all, ['order'])
  useAuthStore.getState().replaceTokens({ token: 'c', refreshToken: 'd' })
  useAuthStore.getState().chooseTenant('lotus-coffee')
  expect(queryClient.getQueryData(queryKeys.orders.all)).toEqual(['order'])
})

test.each([
  ['nothing yet', undefined],
  ['older data', 'old'],
])('a query that fails offline is repeated after the reconnect, and shows %s until then', async (_, data) => {
  vi.useFakeTimers()
  queryClient.mount()
  useAuthStore.getState().signIn(owner)
  useAuthStore.setState({ connected: false })
  queryClient.setQueryData(['contacts'], data, { updatedAt: 0 })
  const queryFn = vi.fn(async () => {
    if (!useAuthStore.getState().connected) throw new Error('Cannot connect to server')
    return 'new'
  })
  const screen = new QueryObserver(queryClient, { queryKey: ['contacts'], queryFn })
  const stop = screen.subscribe(() => {})
  await vi.advanceTimersByTimeAsync(60_000)
  expect(queryFn).toHaveBeenCalledTimes(1)
  expect(screen.getCurrentResult()).toMatchObject({ data, error: null, fetchStatus: 'paused' })

  useAuthStore.setState({ connected: true })
  await vi.advanceTimersByTimeAsync(0)
  expect(screen.getCurrentResult()).toMatchObject({ data: 'new', fetchStatus: 'idle' })
  queryClient.unmount()
  stop()
  vi.useRealTimers()
})

test('a refetch on focus doesn’t wait for a queued mutation', async () => {
  queryClient.mount()
  const read = vi.fn(() => 'orders')
  const stop = new QueryObserver(queryClient, { queryKey: ['focus'], queryFn: read, staleTime: 0 }).subscribe(() => {})
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(1))
  let end = () => {}
  const ended = new Promise<void>((resolve) => {
    end = resolve
  })
  const change = { scope: { id: 'order' }, mutationFn: () => ended }
  for (const _ of ['running', 'waiting'])
    void queryClient.getMutationCache().build(queryClient, change).execute(undefined)
  await Promise.resolve()
  for (const isFocused of [false, true]) focusManager.setFocused(isFocused)
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(2))
  end()
  focusManager.setFocused(undefined)
  stop()
  queryClient.unmount()
})
