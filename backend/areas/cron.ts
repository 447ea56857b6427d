import { randomUUID } from 'node:crypto'
import type { CronJob, CronJobInput, CronJobPatch, CronRunEntry, CronSchedule } from '@/operations/jobs/cron-job'
import { type Call, defineArea, notFound, RequestError } from '../area'
import { nextRun, parseCron } from '../next-run'
import { HEALTHY, LOTUS_TARGETS, lotusJobs, type SampleJob } from '../samples/cron'
import { channels } from './channels'

export interface CronState {
  jobs: SampleJob[]
  /** The duration of a run, in milliseconds. */
  runTime: number
}

/** The scheduled jobs of the agents. */
export const cron = defineArea<CronState>({
  name: 'cron',
  seed: ({ slug }) => {
    const jobs = slug === 'lotus-coffee' ? lotusJobs() : []
    for (const { job } of jobs) if (!job.state?.nextRunAtMs) planNextRun(job)
    return { jobs, runTime: 5000 }
  },
  reads: {
    'cron.list': ({ state, params }) => {
      for (const entry of state.jobs) catchUp(entry)
      const jobs = state.jobs.map(({ job }) => job)
      return { jobs: params.includeDisabled ? jobs : jobs.filter(({ enabled }) => enabled), status: HEALTHY }
    },
    'cron.runs': ({ state, params }) => {
      const { runs } = find(state, params.jobId)
      const { limit = 20, offset = 0 } = params
      return { entries: runs.slice(offset, offset + limit), total: runs.length }
    },
    'cron.delivery.targets': ({ params, stateOf }) => {
      const names = stateOf(channels).channels.map(({ instance }) => instance.name)
      const known = LOTUS_TARGETS.filter(({ channel }) => names.includes(channel))
      const dashboard = { channel: 'browser', chatId: `agent:${params.agentId}:main`, kind: 'dm', peerKind: 'direct' }
      return { targets: params.includeDashboard ? [...known, dashboard] : known, channels: names }
    },
  },
  writes: {
    'cron.create': ({ state, params, send }) => {
      const input = params as CronJobInput
      if (state.jobs.some(({ job }) => job.name === input.name))
        throw new RequestError('ALREADY_EXISTS', `There is already a job with the code "${input.name}"`)
      checkSchedule(input.schedule)
      const now = Date.now()
      const job: CronJob = { ...input, id: randomUUID(), enabled: true, createdAtMs: now, updatedAtMs: now, state: {} }
      planNextRun(job)
      state.jobs.push({ job, runs: [] })
      send('cron', { jobId: job.id })
      return { job }
    },
    'cron.update': ({ state, params, send }) => {
      const { job } = find(state, params.jobId)
      const patch = params.patch as CronJobPatch
      if (patch.schedule) checkSchedule(patch.schedule)
      if (patch.deliverChannel !== undefined || patch.deliverTo !== undefined) {
        // Both belong to the previous target.
        job.deliverPeerKind = undefined
        job.deliveryConversationId = undefined
      }
      Object.assign(job, patch, { updatedAtMs: Date.now() })
      if (patch.schedule || patch.enabled !== undefined) planNextRun(job)
      send('cron', { jobId: job.id })
      return { job }
    },
    'cron.toggle': ({ state, params, send }) => {
      const { job } = find(state, params.jobId)
      job.enabled = params.enabled === true
      job.updatedAtMs = Date.now()
      planNextRun(job)
      send('cron', { jobId: job.id })
    },
    'cron.delete': ({ state, params, send }) => {
      state.jobs.splice(state.jobs.indexOf(find(state, params.jobId)), 1)
      send('cron', { jobId: params.jobId })
    },
    'cron.run': (call) => {
      const entry = find(call.state, call.params.jobId)
      if (entry.job.state?.lastStatus === 'running')
        throw new RequestError('FAILED_PRECONDITION', 'This job is running already')
      run(call, entry)
    },
  },
})

function find(state: CronState, id: string): SampleJob {
  const entry = state.jobs.find(({ job }) => job.id === id)
  if (!entry) throw notFound('Job')
  return entry
}

function checkSchedule({ kind, expr, tz, everyMs }: CronSchedule) {
  if (kind === 'cron' && !parseCron(expr ?? ''))
    throw new RequestError('INVALID_REQUEST', `"${expr}" is no cron expression`)
  if (kind === 'every' && !(Number(everyMs) > 0)) throw new RequestError('INVALID_REQUEST', 'everyMs must be above 0')
  try {
    new Intl.DateTimeFormat('en', { timeZone: tz })
  } catch {
    throw new RequestError('INVALID_REQUEST', `There is no time zone "${tz}"`)
  }
}

function planNextRun(job: CronJob, after = Date.now()) {
  job.state = { ...job.state, nextRunAtMs: job.enabled ? nextRun(job.schedule, after) : undefined }
}

/** Records a run that is due. This happens when the jobs are requested, because there is no scheduler. */
function catchUp(entry: SampleJob) {
  const { job } = entry
  const due = job.state?.nextRunAtMs
  if (entry.isStuck || !job.enabled || !due || due > Date.now()) return
  finish(entry, due, 8000)
  planNextRun(job)
}

function run({ state, send }: Call<CronState>, entry: SampleJob) {
  const startedAt = Date.now()
  entry.job.state = { ...entry.job.state, lastStatus: 'running', lastRunAtMs: startedAt }
  send('cron', { jobId: entry.job.id })
  setTimeout(() => {
    finish(entry, startedAt, state.runTime)
    send('cron', { jobId: entry.job.id })
  }, state.runTime).unref()
}

function finish(entry: SampleJob, startedAt: number, durationMs: number) {
  const { job, runs, runError } = entry
  const result: CronRunEntry = {
    ts: startedAt,
    durationMs,
    status: runError ? 'error' : 'ok',
    ...(runError
      ? { error: runError, executionStatus: 'failed' }
      : { summary: 'Done. Nothing needs a person.', inputTokens: 3120, outputTokens: 88 }),
    deliveryStatus: job.deliver && !runError ? 'sent' : 'not_requested',
  }
  runs.unshift(result)
  job.state = { ...job.state, lastStatus: result.status, lastRunAtMs: startedAt, lastError: runError }
  if (job.deleteAfterRun || job.schedule.kind === 'at') {
    job.enabled = false
    planNextRun(job)
  }
}
