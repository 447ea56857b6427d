import { beforeAll, expect, test, vi } from 'vitest'
import { useToastStore } from '@/foundation/session/toast-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { translator } from '@/foundation/texts/translator'
import { useStopRun } from './use-trace-actions'

beforeAll(async () => {
  await translator.changeLanguage('en')
  await translator.load()
})

test.each([
  [{ stopped: true, forced: true }, 'success', 'Run stopped'],
  [{ forced: true }, 'warning', 'Run force-stopped (still cleaning up in background)'],
  [{ alreadyAborting: true, notFound: true }, 'default', 'Stop already in progress'],
  [{ unauthorized: true }, 'destructive', 'Not authorized to stop this run'],
  [{ stopped: false, notFound: true }, 'default', 'Run already finished'],
  [undefined, 'destructive', 'Failed to stop run'],
])('shows a toast for the response %j: %s', async (response, variant, title) => {
  const running = renderDataHook(useStopRun, { ws: { call: async () => response } })
  await vi.waitFor(() => expect(running.now).toBeDefined())
  await running.now.mutate({ id: '1', run_id: 'run', session_key: 'key', start_time: '', created_at: '' })
  expect(useToastStore.getState().toasts.at(-1)).toMatchObject({ variant, title })
})
