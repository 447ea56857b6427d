import { QueryClient } from '@tanstack/react-query'
import { act } from 'react'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { useRetryPrompt } from '@/foundation/data/confirm-retry'
import { useAuthStore } from '@/foundation/session/auth-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { ApiError } from './api-error'
import { GatewayClient } from './gateway-client'
import { HttpClient } from './http-client'
import { QueryInvalidationBridge } from './query-invalidation-bridge'
import { TokenRefresh } from './token-refresh'
import { useHttp } from './use-http'
import { useSseProgress } from './use-sse-progress'
import { useWs } from './use-ws'
import { useWsCall } from './use-ws-call'
import { useWsEvent } from './use-ws-event'

const tokens = new TokenRefresh(useAuthStore)
const ws = new GatewayClient(useAuthStore, tokens, () => 'en')
const http = new HttpClient(useAuthStore, tokens, () => 'en')

beforeEach(() => vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true))
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const run = <Result,>(useHook: () => Result) => renderDataHook(useHook, { ws, http })

test('useWs and useHttp throw without their provider', () => {
  const render = (useHook: () => unknown) => () =>
    act(() => createRoot(document.createElement('div')).render(<Bare useHook={useHook} />))
  expect(render(useWs)).toThrow('useWs must be used within <ClientsContext>')
  expect(render(useHttp)).toThrow('useHttp must be used within <ClientsContext>')
})

function Bare({ useHook }: { useHook: () => unknown }) {
  useHook()
  return null
}

test('useWsEvent subscribes once and calls the latest handler', () => {
  const on = vi.spyOn(ws, 'on')
  const received: string[] = []
  let name = 'first'
  const hook = run(() => {
    const current = name
    useWsEvent('chat', () => received.push(current))
  })
  const send = on.mock.calls[0]?.[1] as () => void
  send()
  name = 'second'
  hook.render()
  send()
  expect(received).toEqual(['first', 'second'])
  expect(on).toHaveBeenCalledTimes(1)
})

test('invalidates all queries after a reconnect, but not after the first connection', () => {
  const queries = new QueryClient()
  const invalidate = vi.spyOn(queries, 'invalidateQueries')
  const bridge = renderDataHook(QueryInvalidationBridge, { ws, http }, queries)
  act(() => useAuthStore.setState({ connected: true }))
  expect(invalidate).not.toHaveBeenCalled()
  act(() => useAuthStore.setState({ connected: false }))
  act(() => useAuthStore.setState({ connected: true }))
  expect(invalidate.mock.calls).toEqual([[]])
  bridge.stop()
})

describe('useWsCall', () => {
  test('keeps the last payload if a call fails, and returns a stable function', async () => {
    const call = vi.spyOn(ws, 'call').mockResolvedValueOnce({ jobs: 2 })
    const hook = run(() => useWsCall('cron.list'))
    const first = hook.now.call
    await act(() => hook.now.call({ all: true }))
    expect(call).toHaveBeenCalledWith('cron.list', { all: true })
    expect(hook.now).toMatchObject({ data: { jobs: 2 }, loading: false, error: null })

    const failure = new ApiError('INTERNAL', 'No')
    call.mockRejectedValueOnce(failure)
    await act(() => expect(hook.now.call()).rejects.toBe(failure))
    expect(hook.now).toMatchObject({ data: { jobs: 2 }, loading: false, error: failure })
    expect(hook.now.call).toBe(first)
    act(() => hook.now.reset())
    expect(hook.now).toMatchObject({ data: null, loading: false, error: null })
  })

  test('shows the result of the latest call, even if an earlier one is slower', async () => {
    const responses: ((value: unknown) => void)[] = []
    vi.spyOn(ws, 'call').mockImplementation(() => new Promise((resolve) => responses.push(resolve as () => void)))
    const hook = run(() => useWsCall('logs.tail'))
    act(() => void hook.now.call())
    act(() => void hook.now.call())
    await act(async () => responses[1]?.('new'))
    await act(async () => responses[0]?.('old'))
    expect(hook.now).toMatchObject({ data: 'new', loading: false })
  })
})

describe('useSseProgress', () => {
  /** A request whose response is written by the test. */
  function openStream() {
    let writer: ReadableStreamDefaultController<Uint8Array>
    const body = new ReadableStream<Uint8Array>({
      start: (controller) => {
        writer = controller
      },
    })
    const fetched = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(body))
    const write = (text: string) => act(async () => writer.enqueue(new TextEncoder().encode(text)))
    return { fetched, write, end: () => act(async () => writer.close()) }
  }

  test('shows the steps and the result of an operation', async () => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
    const { fetched, write } = openStream()
    const hook = run(() => useSseProgress(() => ({ Authorization: 'Bearer x' })))
    await act(async () => void hook.now.startJsonPost('/v1/backup', { full: true }))
    expect(fetched.mock.calls[0]?.[1]).toMatchObject({ method: 'POST', body: '{"full":true}' })
    await write('event: progress\ndata: {"phase":"copy_data","status":"started","current":1,"total":2}\n\neve')
    await write(
      'nt: progress\ndata: {"phase":"pack"}\n\nevent: progress\ndata: {"phase":"copy_data","status":"done"}\n\n',
    )
    act(() => vi.advanceTimersByTime(2500))
    expect(hook.now).toMatchObject({ status: 'running', elapsed: 2 })
    expect(hook.now.steps).toMatchObject([
      { id: 'copy_data', label: 'Copy Data', status: 'done' },
      { id: 'pack', label: 'Pack', status: 'running' },
    ])
    await write('event: other\ndata: {}\n\nevent: progress\ndata: {oops\n\nevent: complete\ndata: {"size":3}\n\n')
    act(() => vi.advanceTimersByTime(5000))
    expect(hook.now).toMatchObject({ status: 'complete', result: { size: 3 }, elapsed: 2 })
    expect(hook.now.steps.map(({ status }) => status)).toEqual(['done', 'done'])
  })

  test.each([
    [
      '{"phase":"restore","detail":"Disk full","rolled_back":true,"status":507,"created":[1],"warnings":"x"}',
      {
        phase: 'restore',
        detail: 'Disk full',
        rolled_back: true,
        status: 507,
        created: [1],
      },
    ],
    ['{"error":"Broken archive"}', { phase: 'error', detail: 'Broken archive', rolled_back: false }],
    ['{}', { phase: 'error', detail: 'Operation failed', rolled_back: false }],
  ])('returns the reported error %s', async (data, error) => {
    const { write } = openStream()
    const hook = run(() => useSseProgress(() => ({})))
    await act(async () => void hook.now.startGet('/v1/backup'))
    await write(`event: error\ndata: ${data}\n\n`)
    expect(hook.now.status).toBe('error')
    expect(hook.now.error).toEqual(error)
  })

  test('returns different errors for a rejected and a cancelled operation', async () => {
    const hook = run(() => useSseProgress(() => ({})))
    const fetched = vi.spyOn(globalThis, 'fetch')
    fetched.mockResolvedValueOnce(Response.json({ error: { message: 'Not you' } }, { status: 403 }))
    await act(() => hook.now.startGet('/v1/backup'))
    expect(hook.now.error).toEqual({ phase: 'request', detail: 'Not you', rolled_back: false })

    const { write } = openStream()
    await act(async () => void hook.now.startGet('/v1/backup'))
    act(() => hook.now.cancel())
    expect(hook.now.error).toEqual({ phase: 'cancelled', detail: 'Operation cancelled by user', rolled_back: false })
    await write('event: complete\ndata: {}\n\n')
    expect(hook.now.status).toBe('error')
    act(() => hook.now.reset())
    expect(hook.now).toMatchObject({ status: 'idle', error: null, steps: [] })
  })

  const broken = new ReadableStream({ pull: (controller) => controller.error(new TypeError('network error')) })
  test.each([
    ['a network error', () => Promise.reject(new TypeError('Failed to fetch'))],
    ['a proxy error', async () => new Response('<html>', { status: 504 })],
    ['a stream without a result', async () => new Response('event: progress\ndata: {"phase":"pack"}\n\n')],
    ['an interrupted stream', async () => new Response(broken)],
  ])('asks before an operation is started again after %s, since it may still be running', async (name, response) => {
    const fetched = vi.spyOn(globalThis, 'fetch').mockImplementation(response)
    const url = `/v1/restore/${encodeURIComponent(name)}`
    const first = run(() => useSseProgress(() => ({})))
    await act(() => first.now.startPost(url, ''))
    expect(first.now).toMatchObject({ status: 'running', isCutShort: true, error: null })

    // Also if it is started from another screen.
    const second = run(() => useSseProgress(() => ({})))
    const startAndAnswer = async (isConfirmed: boolean) => {
      const start = second.now.startPost(url, '')
      useRetryPrompt.getState().prompt?.answer(isConfirmed)
      await act(() => start)
    }
    fetched.mockImplementation(async () => new Response('event: complete\ndata: {}\n\n'))
    await startAndAnswer(false)
    expect(second.now.status).toBe('idle')
    await startAndAnswer(true)
    expect(second.now.status).toBe('complete')
    await act(() => second.now.startPost(url, ''))
    expect(fetched).toHaveBeenCalledTimes(3)
  })
})
