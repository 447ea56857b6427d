import { useQuery } from '@tanstack/react-query'
import { afterEach, beforeEach, describe, expect, type Mock, test, vi } from 'vitest'
import { create } from 'zustand'
import { queryClient } from '@/foundation/cache/query-client'
import { ApiError, LostResponseError, SessionChangedError } from '@/foundation/connection/api-error'
import { useAuthStore } from '@/foundation/session/auth-store'
import { toast, useToastStore } from '@/foundation/session/toast-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { translatorReady } from '@/foundation/texts/translator'
import { type AppMutationOptions, useAppMutation } from './use-app-mutation'
import { useLazyQuery } from './use-lazy-query'
import { type PageRequest, usePaginatedQuery } from './use-paginated-query'

const toasts = () =>
  useToastStore.getState().toasts.map(({ title, message }) => (message ? `${title}: ${message}` : title))

const inputsOf = <Input,>(send: Mock<(input: Input) => unknown>) => send.mock.calls.map(([input]) => input)

beforeEach(async () => {
  await translatorReady
  useToastStore.setState({ toasts: [] })
  useAuthStore.setState({ connected: true, userId: 'owner' })
})
afterEach(() => useAuthStore.getState().clear())

test('a mutation shows a toast about its result and invalidates its queries', async () => {
  const send = vi.fn<(name: string) => Promise<string>>(async (name) => `id of ${name}`)
  const hook = renderDataHook(
    () =>
      useAppMutation({
        mutationFn: send,
        invalidates: [['orders']],
        successToast: (id) => `Saved ${id}`,
        errorToast: 'Not saved',
      }),
    {},
  )
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  hook.queryClient.setQueryData(['orders', 'list'], [])

  await expect(hook.now.mutateAsync('A')).resolves.toBe('id of A')
  expect(hook.queryClient.getQueryState(['orders', 'list'])?.isInvalidated).toBe(true)

  send.mockRejectedValueOnce(new ApiError('INVALID_REQUEST', 'No stock'))
  await expect(hook.now.mutateAsync('B')).rejects.toThrow('No stock')
  expect(toasts()).toEqual(['Saved id of A', 'Not saved: No stock'])
})

test('a mutation whose response was lost is settled only after the reconnect', async () => {
  useAuthStore.setState({ connected: false })
  const hook = renderDataHook(
    () =>
      useAppMutation({
        mutationFn: () => Promise.reject(new LostResponseError('UNAVAILABLE', 'gone')),
        errorToast: 'Not saved',
      }),
    {},
  )
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  const settled = vi.fn()
  hook.now.mutateAsync().catch(settled)
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect(toasts()).toEqual([expect.stringMatching(/^The change may have been saved: /)])
  expect(settled).not.toHaveBeenCalled()
  expect(hook.now.isPending).toBe(true)

  useAuthStore.setState({ connected: true })
  await vi.waitFor(() => expect(settled).toHaveBeenCalled())
})

test.each([
  ['succeeds', () => Promise.resolve('id')],
  ['is rejected', () => Promise.reject(new ApiError('INVALID_REQUEST', 'No stock'))],
  ['loses its response', () => Promise.reject(new LostResponseError('UNAVAILABLE', 'gone'))],
])('shows no toast if a mutation %s after the user has changed the workspace', async (_name, outcome) => {
  useAuthStore.setState({ tenantSlug: 'lotus-coffee' })
  let respond = () => {}
  const response = new Promise<void>((resolve) => {
    respond = resolve
  })
  const hook = renderDataHook(
    () =>
      useAppMutation({
        mutationFn: () => response.then(outcome),
        successToast: 'Saved',
        errorToast: () => 'Not saved',
      }),
    {},
  )
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  const change = hook.now.mutateAsync()
  await Promise.resolve()
  toast.error('The former change failed')
  useAuthStore.getState().chooseTenant('river-books')
  respond()
  await expect(change).rejects.toBeInstanceOf(SessionChangedError)
  expect(toasts()).toEqual([])
})

test('refetches the record after a conflict, so that the next attempt succeeds', async () => {
  let stored = 1
  const send = vi.fn(async (revision: number) => {
    if (revision !== stored) throw new ApiError('HTTP_ERROR', 'The order has changed', undefined, undefined, 409)
  })
  const hook = renderDataHook(() => {
    const { data: revision = 0 } = useQuery({ queryKey: ['order'], queryFn: () => stored, staleTime: 60_000 })
    return { revision, change: useAppMutation({ mutationFn: send, invalidates: [['order']] }) }
  }, {})
  await vi.waitFor(() => expect(hook.now.revision).toBe(1))
  stored = 2
  await expect(hook.now.change.mutateAsync(hook.now.revision)).rejects.toThrow('The order has changed')
  await vi.waitFor(() => expect(hook.now.revision).toBe(2))
  await hook.now.change.mutateAsync(hook.now.revision)
})

test('a mutation with a key is pending in all components, and a second click is not sent again', async () => {
  const responses: (() => void)[] = []
  const send = vi.fn<(text: string) => Promise<string>>(
    (text) => new Promise((resolve) => responses.push(() => resolve(`stored ${text}`))),
  )
  const noteOn = async (customer: string) => {
    const hook = renderDataHook(
      () => useAppMutation({ mutationKey: ['note', customer], mutationFn: send, successToast: (text) => text }),
      {},
      queryClient,
    )
    await vi.waitFor(() => expect(hook.now).toBeDefined())
    return hook
  }
  const [clicked, other] = [await noteOn('a'), await noteOn('b')]

  const clicks = [clicked.now.mutateAsync('A'), clicked.now.mutateAsync('A')]
  const openedLater = await noteOn('a')
  expect([clicked, openedLater, other].map((place) => place.now.isPending)).toEqual([true, true, false])
  clicks.push(openedLater.now.mutateAsync('A'))
  const another = openedLater.now.mutateAsync('B')
  await vi.waitFor(() => expect(inputsOf(send)).toEqual(['A', 'B']))

  for (const respond of responses) respond()
  await expect(Promise.all(clicks)).resolves.toEqual(['stored A', 'stored A', 'stored A'])
  await expect(another).resolves.toBe('stored B')
  expect(toasts()).toEqual(['stored A', 'stored B'])
  await vi.waitFor(() => expect(openedLater.now.isPending || clicked.now.isPending).toBe(false))

  void clicked.now.mutateAsync('A')
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(3))
})

test('sends clicks on "on", "off" and "on" as three requests, even before the first response', async () => {
  const responses: (() => void)[] = []
  const send = vi.fn<(isOn: boolean) => Promise<void>>(() => new Promise((resolve) => responses.push(resolve)))
  const hook = renderDataHook(() => useAppMutation({ mutationFn: send }), {})
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  const clicks = [true, false].map(hook.now.mutateAsync)
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  responses[1]?.()
  await clicks[1]
  clicks.push(hook.now.mutateAsync(true), hook.now.mutateAsync(true))
  await vi.waitFor(() => expect(inputsOf(send)).toEqual([true, false, true]))
  for (const respond of responses) respond()
  await Promise.all(clicks)
})

describe('mutations of the same record', () => {
  /** A mutation of the record. Its requests are logged in `sent` and get their responses from `respond`. */
  async function changeOf(
    record: string,
    sent: string[],
    options: Partial<AppMutationOptions<{ on: number }, unknown>> = {},
  ) {
    const responses: ((outcome?: Promise<never>) => void)[] = []
    const send = ({ on }: { on: number }) => {
      sent.push(`${record} on ${on}`)
      return new Promise<unknown>((resolve) => responses.push(resolve))
    }
    const hook = renderDataHook(
      () => useAppMutation({ mutationFn: send, writes: ['shop', record], errorToast: false, ...options }),
      {},
      queryClient,
    )
    await vi.waitFor(() => expect(hook.now).toBeDefined())
    return {
      run: (on: number) => hook.now.mutateAsync({ on }),
      respond: (outcome?: Promise<never>) => responses.shift()?.(outcome),
    }
  }
  const settled = () => new Promise((resolve) => setTimeout(resolve, 20))

  test('are sent one after another, each based on the result of the previous one', async () => {
    const sent: string[] = []
    const rebase = async () => ({ on: 2 })
    const form = await changeOf('a', sent, { rebase })
    const button = await changeOf('a', sent, { rebase })
    const other = await changeOf('b', sent)

    const saved = [form.run(1), button.run(1), other.run(1)]
    await settled()
    expect(sent).toEqual(['a on 1', 'b on 1'])
    form.respond()
    await saved[0]
    await vi.waitFor(() => expect(sent.slice(2)).toEqual(['a on 2']))
    button.respond()
    other.respond()
    await Promise.all(saved)
  })

  test.each([
    ['was rejected, without a rebase', new ApiError('INVALID_REQUEST', 'No stock'), 'a on 1'],
    ['has lost its response, after a rebase', new LostResponseError('UNAVAILABLE', 'gone'), 'a on 2'],
  ])('are sent after one that %s', async (_name, failure, next) => {
    const sent: string[] = []
    const change = await changeOf('a', sent, { rebase: async () => ({ on: 2 }) })
    const earlier = change.run(0)
    const later = change.run(1)
    await settled()
    change.respond(Promise.reject(failure))
    await expect(earlier).rejects.toBe(failure)
    await vi.waitFor(() => expect(sent).toEqual(['a on 0', next]))
    change.respond()
    await later
  })

  test('wait at most a minute for a response, which then counts as lost', async () => {
    const sent: string[] = []
    const change = await changeOf('a', sent)
    vi.useFakeTimers()
    const lost = expect(change.run(1)).rejects.toBeInstanceOf(LostResponseError)
    const next = change.run(2)
    await vi.advanceTimersByTimeAsync(59_000)
    expect(sent).toEqual(['a on 1'])
    await vi.advanceTimersByTimeAsync(1200)
    expect(sent).toEqual(['a on 1', 'a on 2'])
    vi.useRealTimers()
    await lost
    for (const _ of ['too late', 'in time']) change.respond()
    await next
  })

  test('are rejected if the workspace changes while they wait', async () => {
    useAuthStore.setState({ tenantSlug: 'lotus-coffee' })
    const sent: string[] = []
    const change = await changeOf('a', sent)
    const earlier = change.run(1)
    const waiting = change.run(2)
    await settled()
    useAuthStore.getState().chooseTenant('river-books')
    await expect(waiting).rejects.toBeInstanceOf(SessionChangedError)
    useAuthStore.setState({ connected: true })
    const next = change.run(3)
    await vi.waitFor(() => expect(sent).toEqual(['a on 1', 'a on 3']))
    change.respond()
    await expect(earlier).rejects.toBeInstanceOf(SessionChangedError)
    change.respond()
    await next
    expect(sent).toHaveLength(2)
  })

  test('fail without being sent only if a disconnection has delayed them for more than 30 s', async () => {
    const sent: string[] = []
    const change = await changeOf('a', sent, { errorToast: 'Not saved' })
    const later = async () => {
      await settled()
      vi.setSystemTime(Date.now() + 31_000)
    }
    vi.useFakeTimers({ toFake: ['Date'] })
    const earlier = change.run(1)
    const next = change.run(2)
    await later()
    change.respond()
    await earlier
    await vi.waitFor(() => expect(sent).toEqual(['a on 1', 'a on 2']))

    const before = change.run(3)
    useAuthStore.setState({ connected: false, isOffline: false, boundTenant: null })
    const within = change.run(4)
    await later()
    useAuthStore.setState({ connected: true, boundTenant: { id: '1', name: 'Shop', slug: 'shop' } })
    change.respond()
    await next
    for (const late of [before, within]) await expect(late).rejects.toMatchObject({ code: 'NETWORK_ERROR' })
    expect(sent).toHaveLength(2)
    expect(toasts()).toEqual(Array(2).fill(expect.stringMatching(/^Not saved: /)))
    vi.useRealTimers()
  })
})

test.each(['mutationFn', 'invalidates'])(
  'shows an error toast if "%s" throws before anything is sent',
  async (part) => {
    const send = vi.fn(async () => {})
    const throwError = () => {
      throw new ApiError('INVALID_REQUEST', 'No such path')
    }
    const hook = renderDataHook(
      () => useAppMutation({ mutationFn: send, errorToast: 'Not saved', [part]: throwError }),
      {},
    )
    await vi.waitFor(() => expect(hook.now).toBeDefined())
    await expect(hook.now.mutateAsync()).rejects.toThrow('No such path')
    expect(toasts()).toEqual(['Not saved: No such path'])
    expect(send).not.toHaveBeenCalled()
  },
)

test('a lazy query returns only the latest of several responses, or shows its error', async () => {
  const requests = new Map<string, { respond: (found: string) => void; fail: (reason: Error) => void }>()
  const read = vi.fn<(text: string) => Promise<string>>(
    (text) => new Promise((respond, fail) => requests.set(text, { respond, fail })),
  )
  const hook = renderDataHook(() => useLazyQuery({ queryFn: read, errorToast: 'Not found out' }), {})
  await vi.waitFor(() => expect(hook.now).toBeDefined())
  const isOver = () => vi.waitFor(() => expect(hook.now.isFetching).toBe(false))

  const [older, latest, twice] = ['old', 'new', 'new'].map((text) => hook.now.fetch(text))
  await vi.waitFor(() => expect(hook.now.isFetching).toBe(true))
  expect(read).toHaveBeenCalledTimes(2)
  requests.get('new')?.respond('found')
  requests.get('old')?.fail(new Error('too slow'))
  await expect(Promise.all([older, latest, twice])).resolves.toEqual([undefined, 'found', 'found'])
  await isOver()
  expect([hook.now.data, toasts()]).toEqual(['found', []])

  const lost = hook.now.fetch('lost')
  await vi.waitFor(() => expect(requests.has('lost')).toBe(true))
  requests.get('lost')?.fail(new LostResponseError('UNAVAILABLE', 'gone'))
  await expect(lost).resolves.toBeUndefined()
  await isOver()
  expect(hook.now).toMatchObject({ data: undefined, error: { message: 'gone' } })
  expect(toasts()).toEqual([expect.stringMatching(/^Not found out: /)])
})

test('returns to page 1 for another filter, and to the last page with rows if the current one no longer exists', async () => {
  let total = 45
  const load = async ({ limit, offset }: PageRequest) => ({
    items: Array.from({ length: Math.max(0, Math.min(limit, total - offset)) }, (_, index) => offset + index),
    total,
  })
  const useFilter = create(() => 'a')
  const hook = renderDataHook(() => {
    const filter = useFilter()
    return usePaginatedQuery({ queryKey: (request) => ['rows', filter, request], queryFn: load, pageSize: 20 })
  }, {})
  const first = () => hook.now?.query.data?.items[0]
  await vi.waitFor(() => expect(first()).toBe(0))
  hook.now.pagination.onPageChange(3)
  await vi.waitFor(() => expect(first()).toBe(40))

  total = 21
  await hook.queryClient.invalidateQueries()
  await vi.waitFor(() => expect(hook.now.pagination.page).toBe(2))
  await vi.waitFor(() => expect(first()).toBe(20))

  useFilter.setState('b', true)
  await vi.waitFor(() => expect(hook.now.pagination.page).toBe(1))
  useFilter.setState('a', true)
  await vi.waitFor(() => expect(first()).toBe(0))
  expect(hook.now.pagination.page).toBe(1)
})
