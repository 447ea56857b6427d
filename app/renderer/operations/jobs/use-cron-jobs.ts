import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { useWs } from '@/foundation/connection/use-ws'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import type { CronJob, CronSchedulerStatus } from './cron-job'

export interface CronList {
  jobs: CronJob[]
  status?: CronSchedulerStatus
}

interface CronJobsOptions {
  enabled?: boolean
  /** In milliseconds, to follow a run. */
  refetchInterval?: number | false
}

/**
 * All scheduled jobs of the workspace, including disabled ones. All screens share this query, which events invalidate.
 */
export function useCronJobs({ enabled = true, refetchInterval = false }: CronJobsOptions = {}) {
  const ws = useWs()
  const query = useQuery({
    queryKey: CRON_LIST,
    queryFn: () => loadCronList(ws),
    enabled,
    staleTime: 60_000,
    refetchInterval,
  })
  return {
    /** For `DataState`. */
    query,
    jobs: query.data?.jobs ?? NO_JOBS,
    status: query.data?.status,
  }
}

export async function loadCronList(ws: GatewayClient): Promise<CronList> {
  const response = await ws.call<{ jobs?: CronJob[] | null; status?: CronSchedulerStatus }>('cron.list', {
    includeDisabled: true,
  })
  return { jobs: normalizeRows(response?.jobs, { schedule: { kind: 'every' } }), status: response?.status }
}

/** The query key of the job list. */
export const CRON_LIST = queryKeys.cron.all
export const NO_JOBS: CronJob[] = []
