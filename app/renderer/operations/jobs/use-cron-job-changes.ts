import { type QueryKey, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { Clients } from '@/foundation/connection/clients'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { GatewayMethod } from '@/foundation/connection/gateway-methods'
import { findByIdOrThrow } from '@/foundation/data/find-by-id-or-throw'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'
import type { CronJob, CronJobInput, CronJobPatch } from './cron-job'
import { duplicateOf } from './duplicate-job'
import { CRON_LIST, type CronList, loadCronList, NO_JOBS } from './use-cron-jobs'

/** The mutations for scheduled jobs. Those that change a job refetch the list before they resolve. */
export function useCronJobChanges() {
  const cache = useQueryClient()
  const { t } = useTexts('cron')
  const invalidates = [queryKeys.cron.all]
  const cachedJobs = () => cache.getQueryData<CronList>(CRON_LIST)?.jobs ?? NO_JOBS

  /** The server creates every job enabled and without some of the settings. A second request sets these. */
  async function duplicate(ws: GatewayClient, job: CronJob): Promise<CronJob> {
    const input = duplicateOf(job, cachedJobs())
    const { job: created } = (await ws.call<{ job?: CronJob }>('cron.create', { ...input })) ?? {}
    if (!created?.id) throw new Error('Duplicated cron job was not returned')
    const patch: CronJobPatch = {}
    if (!job.enabled) patch.enabled = false
    for (const flag of ['deleteAfterRun', 'stateless'] as const)
      if (typeof job[flag] === 'boolean' && job[flag] !== created[flag]) patch[flag] = job[flag]
    if (Object.keys(patch).length === 0) return created
    const response = await ws.call<{ job?: CronJob }>('cron.update', { jobId: created.id, patch })
    return response?.job ?? created
  }

  return {
    /** Resolves with the created job, if the server returns it. */
    createJob: useAppMutation({
      creates: true,
      mutationFn: async (input: CronJobInput, { ws }) =>
        (await ws.call<{ job?: CronJob }>('cron.create', { ...input }))?.job,
      invalidates,
      successToast: (_, { displayName }) => [t('toast.created'), t('toast.createdDesc', { name: displayName })],
      errorToast: t('toast.failedCreate'),
    }),
    duplicateJob: useAppMutation({
      mutationKey: ['duplicate-job'],
      creates: true,
      mutationFn: (job: CronJob, { ws }) =>
        duplicate(ws, job).catch((failure: unknown) => {
          // The copy may exist despite the error, and would run.
          void cache.invalidateQueries({ queryKey: CRON_LIST })
          throw failure
        }),
      invalidates,
      successToast: ({ displayName, name }) => [
        t('toast.duplicated'),
        t('toast.duplicatedDesc', { name: displayName || name }),
      ],
      errorToast: t('toast.failedDuplicate'),
    }),
    toggleJob: useAppMutation({
      mutationFn: (toggle: { jobId: string; enabled: boolean }, { ws }) => ws.call('cron.toggle', { ...toggle }),
      writes: ({ jobId }) => ['job', jobId],
      invalidates,
      successToast: (_, { enabled }) => t(enabled ? 'toast.enabled' : 'toast.disabled'),
      errorToast: t('toast.failedToggle'),
    }),
    deleteJob: useJobChange('cron.delete', (jobId: string) => ({ jobId }), 'deleted', 'failedDelete', invalidates),
    /** Starts a run now. Events report its progress. */
    runJob: useJobChange('cron.run', (jobId: string) => ({ jobId, mode: 'force' }), 'triggered', 'failedRun'),
    renameJob: useJobChange(
      'cron.update',
      ({ jobId, displayName }: { jobId: string; displayName: string }) => ({ jobId, patch: { displayName } }),
      'updated',
      'failedUpdate',
      invalidates,
    ),
    /** The callback receives the latest stored job. */
    updateJob: useJobChange(
      'cron.update',
      async ({ jobId, buildPatch }: { jobId: string; buildPatch: (stored: CronJob) => CronJobPatch }, { ws }) => ({
        jobId,
        patch: buildPatch(findByIdOrThrow((await loadCronList(ws)).jobs, jobId)),
      }),
      'updated',
      'failedUpdate',
      invalidates,
    ),
  }
}

function useJobChange<Input extends string | { jobId: string }>(
  method: GatewayMethod,
  paramsOf: (input: Input, clients: Clients) => object | Promise<object>,
  successToast: 'deleted' | 'triggered' | 'updated',
  errorToast: 'failedDelete' | 'failedRun' | 'failedUpdate',
  invalidates?: QueryKey[],
) {
  const { t } = useTexts('cron')
  return useAppMutation({
    mutationKey: [method],
    mutationFn: async (input: Input, clients) => clients.ws.call(method, { ...(await paramsOf(input, clients)) }),
    // Changes of the same job wait for each other. Disabling a job must not wait until a run has started.
    writes: method === 'cron.run' ? undefined : (input) => ['job', typeof input === 'string' ? input : input.jobId],
    invalidates,
    successToast: t(`toast.${successToast}`),
    errorToast: t(`toast.${errorToast}`),
  })
}

export const MAX_NAME_LENGTH = 255
