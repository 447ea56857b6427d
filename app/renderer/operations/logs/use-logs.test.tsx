import { expect, test, vi } from 'vitest'
import { useAuthStore } from '@/foundation/session/auth-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { useLogStore } from './log-store'
import { useLogs } from './use-logs'

test("restarts an interrupted tail when the page is shown, and doesn't claim to be live if that fails", async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const call = vi.fn().mockResolvedValueOnce({}).mockRejectedValue(new Error('gone'))
  const show = () => renderDataHook(useLogs, { ws: { isConnected: true, on: () => () => {}, call } })
  const cut = () => {
    useAuthStore.setState({ connected: true })
    useAuthStore.setState({ connected: false })
  }
  useLogStore.setState({ tailing: true, level: 'warn' })

  cut()
  show()
  await vi.waitFor(() => expect(call).toHaveBeenCalledWith('logs.tail', { action: 'start', level: 'warn' }))
  show()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(call).toHaveBeenCalledTimes(1)

  cut()
  const screen = show()
  await vi.waitFor(() => expect(screen.now?.tailing).toBe(false))
  expect(screen.now.error).toBeUndefined()
  expect(logged).toHaveBeenCalledWith('[useLogs] reconnect tail failed:', expect.any(Error))
})
