import { randomUUID } from 'node:crypto'
import type { HeartbeatConfig, HeartbeatSettings, HeartbeatTarget } from '@/agent-editor/heartbeat/use-heartbeat'
import { type Call, defineArea, RequestError } from '../area'
import { type Heartbeat, LOTUS_TARGETS, sampleHeartbeats } from '../samples/heartbeat'
import { agentOf, agents } from './agents'
import { providers } from './providers'

export interface HeartbeatsState {
  byAgent: Record<string, Heartbeat>
  targets: HeartbeatTarget[]
}

export const heartbeats = defineArea<HeartbeatsState>({
  name: 'heartbeat',
  seed: ({ slug }) =>
    slug === 'lotus-coffee' ? { byAgent: sampleHeartbeats(), targets: LOTUS_TARGETS } : { byAgent: {}, targets: [] },
  reads: {
    'heartbeat.get': (call) => {
      const heartbeat = heartbeatOf(call)
      catchUp(heartbeat)
      return { heartbeat: heartbeat.config }
    },
    'heartbeat.logs': (call) => {
      const { logs } = heartbeatOf(call)
      const { limit = 20, offset = 0 } = call.params
      return { logs: logs.slice(offset, offset + limit), total: logs.length }
    },
    'heartbeat.checklist.get': (call) => ({ content: heartbeatOf(call).checklist }),
    'heartbeat.targets': ({ state }) => ({ targets: state.targets }),
  },
  writes: {
    'heartbeat.set': (call) => {
      const heartbeat = heartbeatOf(call)
      const { agentId, providerName, ...settings } = call.params as HeartbeatSettings & { agentId: string }
      const { runCount = 0, suppressCount = 0, lastRunAt, lastStatus, lastError } = heartbeat.config ?? {}
      const past = { runCount, suppressCount, lastRunAt, lastStatus, lastError }
      // Omitted fields are cleared, because there is no other way to clear a field.
      heartbeat.config = { ...past, ...settings, providerId: providerIdOf(call, providerName) }
      planNextRun(heartbeat.config)
      return { heartbeat: heartbeat.config }
    },
    'heartbeat.toggle': (call) => {
      const config = configOf(heartbeatOf(call))
      config.enabled = call.params.enabled === true
      planNextRun(config)
    },
    'heartbeat.test': (call) => {
      const heartbeat = heartbeatOf(call)
      configOf(heartbeat)
      run(heartbeat, new Date().toISOString())
    },
    'heartbeat.checklist.set': (call) => {
      heartbeatOf(call).checklist = String(call.params.content ?? '')
    },
  },
})

function heartbeatOf({ state, params, stateOf }: Call<HeartbeatsState>): Heartbeat {
  const { id } = agentOf(stateOf(agents), params.agentId)
  state.byAgent[id] ??= { checklist: '', logs: [] }
  return state.byAgent[id]
}

function configOf({ config }: Heartbeat): HeartbeatConfig {
  if (!config)
    throw new RequestError('FAILED_PRECONDITION', 'This agent has no heartbeat yet. Save its settings first.')
  return config
}

function providerIdOf({ stateOf }: Call<HeartbeatsState>, name: string | undefined): string | undefined {
  if (!name) return undefined
  const provider = stateOf(providers).providers.find((one) => one.name === name)
  if (!provider) throw new RequestError('INVALID_REQUEST', `There is no provider called "${name}"`)
  return provider.id
}

function planNextRun(config: HeartbeatConfig) {
  config.nextRunAt = config.enabled ? new Date(Date.now() + config.intervalSec * 1000).toISOString() : undefined
}

/** Records a run that is due. This happens when the heartbeat is requested, because there is no scheduler. */
function catchUp(heartbeat: Heartbeat) {
  const { config } = heartbeat
  if (!config?.nextRunAt || Date.parse(config.nextRunAt) > Date.now()) return
  run(heartbeat, config.nextRunAt)
  planNextRun(config)
}

function run(heartbeat: Heartbeat, ranAt: string) {
  const summary = heartbeat.checklist ? 'Went through the checklist. Nothing needs attention.' : 'Nothing to check.'
  heartbeat.logs.unshift({
    id: randomUUID(),
    ranAt,
    status: 'ok',
    summary,
    inputTokens: 1840,
    outputTokens: 96,
    durationMs: 5200,
  })
  const { config } = heartbeat
  if (config) Object.assign(config, { lastRunAt: ranAt, lastStatus: 'ok', runCount: config.runCount + 1 })
}
