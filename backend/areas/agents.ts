import { randomUUID } from 'node:crypto'
import type { Agent, AgentPurpose } from '@/agents/agent'
import { byId, type Call, defineArea, notFound, RequestError, samplesFor, type Workspace } from '../area'
import { lotusCoffeeAgents, riverBooksAgents } from '../samples/agents'
import { skills } from './skills'

export interface AgentsState {
  agents: Agent[]
  /** The ids of the skills that each agent was granted, by agent id. */
  grants: Map<string, Set<string>>
  /** The speed and the outcome of the next summonings. Tests change them. */
  summoning: { stepMs: number; error?: string }
  /** The current summoning of each agent, by agent id. A newer one replaces it, and a cancellation removes it. */
  running: Map<string, symbol>
}

/** The workspace's agents, the skills they were granted and the summoning of new ones. */
export const agents = defineArea<AgentsState>({
  name: 'agents',
  seed: (workspace) => ({
    agents: sampleAgents(workspace),
    grants: new Map(samplesFor(workspace, lotusSkillGrants, () => [])),
    summoning: { stepMs: 2500 },
    running: new Map(),
  }),
  reads: {
    'agents.list': ({ state }) => ({
      agents: state.agents.map((agent) => ({
        id: agent.id,
        name: agent.display_name || agent.agent_key,
        model: agent.model ?? '',
        agentType: agent.agent_type,
        isRunning: agent.status === 'active',
      })),
    }),
    'config.defaults': () => ({
      agents: {
        contextPruning: {
          keepLastAssistants: 4,
          softTrimRatio: 0.3,
          hardClearRatio: 0.6,
          ttl: '10m',
          softTrim: { maxChars: 8000, headChars: 4000, tailChars: 4000 },
        },
        subagents: {
          maxConcurrent: 6,
          maxSpawnDepth: 2,
          maxChildrenPerAgent: 4,
          archiveAfterMinutes: 90,
          maxRetries: 3,
        },
      },
    }),
  },
  routes: {
    'GET /v1/agents': (call) => {
      // The first request starts the summoning of the sample agent, which takes a minute.
      for (const agent of call.state.agents)
        if (agent.status === 'summoning' && !call.state.running.has(agent.id)) summon(call, agent, 20_000)
      return { agents: call.state.agents }
    },
    'POST /v1/agents': (call) => {
      const { state, params, user, workspace } = call
      const key = String(params.agent_key ?? '').trim()
      if (!key) throw new RequestError('INVALID_REQUEST', 'agent_key is required')
      if (state.agents.some((agent) => agent.agent_key === key))
        throw new RequestError('ALREADY_EXISTS', `An agent with the key "${key}" already exists`)
      const agent = newAgent({ ...params, agent_key: key }, { owner: user.id, workspace })
      state.agents.push(agent)
      summon(call, agent)
      return agent
    },
    'GET /v1/agents/:id': ({ state, path }) => agentOf(state, path.id),
    'PUT /v1/agents/:id': ({ state, path, params }) => {
      const agent = agentOf(state, path.id)
      const { id, tenant_id, owner_id, created_at, ...changes } = params
      if (changes.is_default) for (const other of state.agents) other.is_default = false
      Object.assign(agent, changes, { updated_at: laterThan(agent.updated_at) })
      return agent
    },
    'POST /v1/agents/:id/duplicate': ({ state, path, params, user, workspace }) => {
      const original = agentOf(state, path.id)
      const name = params.name || `${original.display_name || original.agent_key} (copy)`
      const copy = newAgent(
        { ...structuredClone(original), display_name: name, agent_key: freeKey(state, original.agent_key) },
        { owner: user.id, workspace },
      )
      copy.status = original.status === 'inactive' ? 'inactive' : 'active'
      state.agents.push(copy)
      state.grants.set(copy.id, new Set(state.grants.get(original.id)))
      return copy
    },
    'POST /v1/agents/:id/resummon': (call) => {
      summon(call, agentOf(call.state, call.path.id))
    },
    'POST /v1/agents/:id/cancel-summon': ({ state, path, send }) => {
      const agent = agentOf(state, path.id)
      state.running.delete(agent.id)
      agent.status = 'summon_failed'
      send('agent.summoning', { agent_id: agent.id, type: 'failed', error: 'Import cancelled' })
    },
    'GET /v1/agent-purposes': () => ({ purposes: PURPOSES }),
    'GET /v1/agents/:id/skills': ({ state, path, stateOf }) => {
      const granted = state.grants.get(agentOf(state, path.id).id)
      const grantable = stateOf(skills).skills.filter(({ id }) => id)
      return { skills: grantable.map((skill) => ({ ...skill, granted: granted?.has(skill.id ?? '') ?? false })) }
    },
    'POST /v1/skills/:skillId/grants/agent': ({ state, path, params, stateOf }) => {
      const agent = agentOf(state, params.agent_id)
      if (!stateOf(skills).skills.some((skill) => skill.id === path.skillId)) throw notFound('Skill')
      state.grants.set(agent.id, new Set(state.grants.get(agent.id)).add(path.skillId as string))
    },
    'DELETE /v1/skills/:skillId/grants/agent/:agentId': ({ state, path }) => {
      state.grants.get(agentOf(state, path.agentId).id)?.delete(path.skillId as string)
    },
  },
})

const PURPOSES: { purpose: AgentPurpose; available: boolean }[] = [
  { purpose: 'customer_service', available: true },
  { purpose: 'internal', available: false },
]

/** Finds an agent by its id, or rejects the request with NOT_FOUND. */
export function agentOf(state: AgentsState, id: string | undefined): Agent {
  return byId(state.agents, id, 'Agent')
}

/** Creates an agent record. `fields` can't override what the server assigns, such as the id. */
export function newAgent(fields: Partial<Agent>, { owner, workspace }: { owner: string; workspace: Workspace }): Agent {
  const now = new Date().toISOString()
  const key = fields.agent_key ?? randomUUID()
  return {
    provider: 'lotus-ai',
    model: 'atlas-large',
    agent_type: 'predefined',
    ...fields,
    id: `agent-${randomUUID().slice(0, 8)}`,
    agent_key: key,
    status: 'active',
    is_default: false,
    owner_id: owner,
    tenant_id: workspace.id,
    workspace: `/srv/tavelmir/${workspace.slug}/${key}`,
    created_at: now,
    updated_at: now,
  }
}

/** Simulates the creation of an agent's instruction files. Sends an event for each file, and one at the end. */
export function summon(
  { state, send }: Pick<Call<AgentsState>, 'state' | 'send'>,
  agent: Agent,
  stepMs = state.summoning.stepMs,
) {
  const run = Symbol(agent.id)
  const { error } = state.summoning
  state.running.set(agent.id, run)
  agent.status = 'summoning'
  const steps = [
    { type: 'file_generated', file: 'SOUL.md' },
    { type: 'file_generated', file: 'IDENTITY.md' },
    error ? { type: 'failed', error } : { type: 'completed' },
  ]
  for (const [index, step] of steps.entries()) {
    const play = () => {
      if (state.running.get(agent.id) !== run) return
      if (index === steps.length - 1) {
        state.running.delete(agent.id)
        agent.status = error ? 'summon_failed' : 'active'
        agent.updated_at = laterThan(agent.updated_at)
      }
      send('agent.summoning', { agent_id: agent.id, ...step })
      if (index === steps.length - 1) send('health', {})
    }
    setTimeout(play, stepMs * (index + 1)).unref()
  }
}

/** Returns the time of a change, which is always later than that of the previous one. */
function laterThan(time: string | undefined): string {
  return new Date(Math.max(Date.now(), Date.parse(time ?? '') + 1 || 0)).toISOString()
}

function freeKey(state: AgentsState, key: string): string {
  let number = 1
  while (state.agents.some((agent) => agent.agent_key === `${key}-copy-${number}`)) number += 1
  return `${key}-copy-${number}`
}

function lotusSkillGrants(): [string, Set<string>][] {
  return [
    ['agent-care', new Set(['skill-returns', 'skill-zalo-tone', 'skill-allergens'])],
    ['agent-orders', new Set(['skill-order-lookup'])],
  ]
}

function sampleAgents(workspace: Workspace): Agent[] {
  return samplesFor(workspace, lotusCoffeeAgents, riverBooksAgents).map((agent) => ({
    tenant_id: workspace.id,
    workspace: `/srv/tavelmir/${workspace.slug}/${agent.agent_key}`,
    ...agent,
  }))
}
