import { beforeEach, expect, test, vi } from 'vitest'
import { LostResponseError } from '@/foundation/connection/api-error'
import { useAuthStore } from '@/foundation/session/auth-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { translator } from '@/foundation/texts/translator'
import { useZaloPersonalQrLogin } from './use-zalo-personal-qr-login'

beforeEach(() => useAuthStore.setState({ connected: true }))

/** Runs the hook with a fake gateway. Each start stays pending until the test settles it. */
async function signIn() {
  await translator.load()
  const starts: { resolve: (response: object) => void; reject: (reason: Error) => void }[] = []
  const handlers = new Map<string, (payload: object) => void>()
  const ws = {
    call: (method: string) =>
      new Promise((resolve, reject) => method === 'zalo.personal.qr.start' && starts.push({ resolve, reject })),
    on: (event: string, handler: (payload: object) => void) => {
      handlers.set(event, handler)
      return () => handlers.delete(event)
    },
  }
  const onDone = vi.fn()
  const shown = renderDataHook(() => useZaloPersonalQrLogin('account', onDone), { ws, http: { get: async () => ({}) } })
  await vi.waitFor(() => expect(starts).toHaveLength(1))
  const emit = (event: string, payload: object) =>
    handlers.get(`zalo.personal.qr.${event}`)?.({ instance_id: 'account', ...payload })
  return { shown, starts, emit, onDone }
}

test('shows the latest code of its own account and reports the success once', async () => {
  const { shown, starts, emit, onDone } = await signIn()
  starts[0]?.resolve({})
  emit('code', { png_b64: 'first' })
  emit('code', { png_b64: 'second' })
  emit('code', { png_b64: 'of another', instance_id: 'other' })
  emit('done', { success: true, instance_id: 'other' })
  await vi.waitFor(() => expect(shown.now).toMatchObject({ status: 'waiting', qrPng: 'second' }))
  emit('done', { success: true })
  await vi.waitFor(() => expect(shown.now.status).toBe('done'))
  emit('done', { success: true })
  expect(onDone).toHaveBeenCalledTimes(1)
})

test('ignores the end of the previous attempt', async () => {
  const { shown, starts, emit } = await signIn()
  emit('code', { png_b64: 'old' })
  void shown.now.start()
  await vi.waitFor(() => expect(shown.now).toEqual({ status: 'waiting', loading: true, start: expect.any(Function) }))
  starts[0]?.reject(new Error('zalo.personal.qr.start timed out after 30000ms'))
  emit('done', { success: false, error: 'replaced by another sign-in' })
  starts[1]?.resolve({})
  await vi.waitFor(() => expect(shown.now).toMatchObject({ status: 'waiting', loading: false }))
  emit('done', { success: false })
  await vi.waitFor(() => expect(shown.now).toMatchObject({ status: 'error', errorMsg: 'QR login failed' }))
})

test('reports a failure during the start if no code follows', async () => {
  const { shown, starts, emit } = await signIn()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  void shown.now.start()
  await vi.waitFor(() => expect(shown.now.loading).toBe(true))
  emit('done', { success: false, error: 'No session left' })
  starts[1]?.resolve({})
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  await vi.waitFor(() => expect(shown.now).toMatchObject({ status: 'error', errorMsg: 'No session left' }))
  // The code was only late.
  emit('code', { png_b64: 'late' })
  await vi.waitFor(() => expect(shown.now).toMatchObject({ status: 'waiting', qrPng: 'late' }))
})

test('reports a failure that arrives before the response to the start, also on a retry', async () => {
  const { shown, starts, emit } = await signIn()
  for (const attempt of [0, 1]) {
    emit('done', { success: false, error: `refused ${attempt}` })
    starts[attempt]?.resolve({})
    await vi.waitFor(() => expect(shown.now).toMatchObject({ errorMsg: `refused ${attempt}`, loading: false }))
    void shown.now.start()
    await vi.waitFor(() => expect(shown.now).toMatchObject({ status: 'waiting', loading: true }))
  }
})

test('starts again after a reconnect if the connection was lost during the start', async () => {
  const { shown, starts } = await signIn()
  useAuthStore.setState({ connected: false })
  starts[0]?.reject(new LostResponseError('UNAVAILABLE', 'The connection closed before the answer came'))
  await vi.waitFor(() => expect(shown.now.loading).toBe(false))
  expect(shown.now.status).toBe('waiting')
  useAuthStore.setState({ connected: true })
  await vi.waitFor(() => expect(starts).toHaveLength(2))
  // Without a disconnection, a lost response is an error.
  starts[1]?.reject(new LostResponseError('AGENT_TIMEOUT', 'No answer'))
  await vi.waitFor(() => expect(shown.now).toMatchObject({ status: 'error', errorMsg: 'No answer' }))
})

test("shows the server's message when the start fails", async () => {
  const { shown, starts } = await signIn()
  starts[0]?.reject(new Error('Zalo is not available'))
  await vi.waitFor(() => expect(shown.now).toMatchObject({ status: 'error', errorMsg: 'Zalo is not available' }))
})
