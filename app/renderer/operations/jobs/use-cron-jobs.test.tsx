import { beforeAll, expect, it, vi } from 'vitest'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useToastStore } from '@/foundation/session/toast-store'
import { renderDataHook } from '@/foundation/testing/render-data-hook'
import { translator } from '@/foundation/texts/translator'
import type { CronJob } from './cron-job'
import { useCronJobChanges } from './use-cron-job-changes'
import { useCronJobs } from './use-cron-jobs'

beforeAll(async () => {
  useAuthStore.setState({ connected: true })
  await translator.load()
})

const JOB: CronJob = {
  id: 'a',
  name: 'a',
  enabled: false,
  deleteAfterRun: true,
  schedule: { kind: 'every', everyMs: 1000 },
}

/** A gateway with one job. It rejects calls of one method. */
function gateway(refused?: string, refuse = (): Promise<void> => Promise.reject(new Error('The scheduler is busy'))) {
  const jobs = [JOB]
  const calls: [string, object][] = []
  const call = async (method: string, params: object) => {
    calls.push([method, params])
    if (method === refused) await refuse()
    if (method === 'cron.create') jobs.push({ ...JOB, ...params, id: 'copy', enabled: true, deleteAfterRun: false })
    return method === 'cron.list' ? { jobs: [...jobs] } : { job: jobs.at(-1) }
  }
  const running = renderDataHook(() => ({ ...useCronJobs(), ...useCronJobChanges() }), {
    ws: { isConnected: true, call },
  })
  return { calls, running, loaded: () => vi.waitFor(() => expect(running.now.jobs).toHaveLength(1)) }
}

it("updates a copy with the settings that can't be set on creation", async () => {
  const { calls, running, loaded } = gateway()
  await loaded()
  await running.now.duplicateJob.mutateAsync(JOB)
  expect(calls).toContainEqual(['cron.update', { jobId: 'copy', patch: { enabled: false, deleteAfterRun: true } }])
})

it('lists a copy, which is enabled, even if updating it failed', async () => {
  const { running, loaded } = gateway('cron.update')
  await loaded()
  await expect(running.now.duplicateJob.mutateAsync(JOB)).rejects.toThrow('The scheduler is busy')
  await vi.waitFor(() => expect(running.now.jobs.map(({ id }) => id)).toEqual(['a', 'copy']))
  expect(useToastStore.getState().toasts.at(-1)?.title).toBe('Failed to duplicate scheduled task')
})

it('disables a job while the request to run it is still pending', async () => {
  const { calls, running, loaded } = gateway('cron.run', () => new Promise(() => {}))
  await loaded()
  void running.now.runJob.mutateAsync(JOB.id)
  await running.now.toggleJob.mutateAsync({ jobId: JOB.id, enabled: false })
  expect(calls.map(([method]) => method)).toEqual(expect.arrayContaining(['cron.run', 'cron.toggle']))
})
