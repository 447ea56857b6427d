import { createTextFilter } from '@/foundation/format/text-search'
import { type CronJob, cronJobLabel, cronLastResult, cronPayloadMessage, knownTime, nextRunOf } from '../cron-job'
import type { CronListState, CronSort } from './list-state'

type AgentLabel = (id: string) => string | undefined
type Filter = Pick<CronListState, 'search' | 'agent' | 'enabled' | 'result'>

/** The search covers everything that a row shows, including the agent's name. */
export function filterCronJobs(jobs: readonly CronJob[], filter: Filter, agentLabel: AgentLabel) {
  const { agent, enabled, result } = filter
  const matches = createTextFilter(filter.search)
  return jobs.filter((job) => {
    const agentId = job.agentId ?? ''
    if (agent && agentId !== agent) return false
    if (enabled && job.enabled !== (enabled === 'enabled')) return false
    if (result && cronLastResult(job) !== result) return false
    return matches(
      cronJobLabel(job),
      job.name,
      cronPayloadMessage(job.payload),
      agentLabel(agentId) ?? agentId,
      job.deliverChannel,
      job.deliverTo,
      job.deliveryMode,
    )
  })
}

/** Jobs without such a time are last in either direction. Jobs with equal times are sorted by name. */
export function sortCronJobs(jobs: readonly CronJob[], sortBy: CronSort): CronJob[] {
  const timeOf = TIMES[sortBy]
  const direction = sortBy.endsWith('_desc') ? -1 : 1
  return jobs.toSorted((a, b) => {
    const [first, second] = [timeOf(a), timeOf(b)]
    if (first !== undefined && second !== undefined && first !== second) return direction * (first - second)
    if ((first === undefined) !== (second === undefined)) return first === undefined ? 1 : -1
    return NAMES.compare(cronJobLabel(a), cronJobLabel(b)) || NAMES.compare(a.id, b.id)
  })
}

const createdAt = (job: CronJob) => knownTime(job.createdAtMs)
const lastRun = (job: CronJob) => knownTime(job.state?.lastRunAtMs)
const TIMES: Record<CronSort, (job: CronJob) => number | undefined> = {
  created_desc: createdAt,
  created_asc: createdAt,
  last_run_desc: lastRun,
  last_run_asc: lastRun,
  next_run_asc: nextRunOf,
  next_run_desc: nextRunOf,
}
const NAMES = new Intl.Collator(undefined, { sensitivity: 'base' })
