import { setTimeout as wait } from 'node:timers/promises'
import type { SummonBatchRequest, SummonRoleInput } from '@/agents/team/summon-request'
import type { SummonCreatedAgent, SummonPreviewRole } from '@/agents/team/use-agent-summon'
import { slugify } from '@/foundation/format/slugs'
import { allow, type Call, defineArea, eventStream, RequestError } from '../area'
import { type AgentsState, agents, newAgent } from './agents'
import { providers } from './providers'

interface AgentSummonState {
  /** The time that each agent takes, in milliseconds. */
  stepMs: number
  /** Makes summonings fail after this many agents. */
  failure?: { after: number; detail: string }
}

/** Creates a team of agents from a brief, one after the other, and streams the progress. */
export const agentSummon = defineArea<AgentSummonState>({
  name: 'agent-summon',
  seed: () => ({ stepMs: 1500 }),
  routes: {
    'POST /v1/agents/summon-batch': allow('admin', (call) => {
      const request = call.params as SummonBatchRequest
      if (!request.roles?.length) throw new RequestError('INVALID_REQUEST', 'At least one role is required')
      if (!call.stateOf(providers).providers.some(({ name, enabled }) => enabled && name === request.default_provider))
        throw new RequestError('INVALID_REQUEST', `There is no AI service called "${request.default_provider}"`)
      const team = planTeam(request, call.stateOf(agents))
      if (request.mode === 'execute') return summonTeam(call, team)
      const warnings = request.goal.trim() ? [] : ['Without a primary goal the assistants set their own priorities.']
      return { roles: team, warnings }
    }),
  },
})

function planTeam(request: SummonBatchRequest, state: AgentsState): SummonPreviewRole[] {
  const taken = new Set(state.agents.map(({ agent_key }) => agent_key))
  return request.roles.map((role) => ({
    role_key: role.role_key,
    agent_key: freeKey(`${slugify(request.project_name)}-${role.role_key}`, taken),
    display_name: role.display_name.trim() || `${request.project_name.trim()} ${role.role_key.toUpperCase()}`,
    provider: request.default_provider,
    model: request.default_model,
    description: describe(role, request),
    skill_slugs: SKILLS[role.role_key] ?? ['documents', 'web-research'],
  }))
}

function describe({ role_key, notes }: SummonRoleInput, { business_name, industry }: SummonBatchRequest): string {
  const field = industry.trim() && ` (${industry.trim()})`
  return `Works as ${role_key.toUpperCase()} for ${business_name.trim()}${field}. ${notes.trim()}`.trim()
}

function freeKey(wanted: string, taken: Set<string>): string {
  let key = wanted
  for (let number = 2; taken.has(key); number += 1) key = `${wanted}-${number}`
  taken.add(key)
  return key
}

function summonTeam(
  { state, stateOf, user, workspace, send }: Call<AgentSummonState>,
  team: SummonPreviewRole[],
): Response {
  const total = team.length
  return eventStream(async (write, signal) => {
    const created: SummonCreatedAgent[] = []
    const report = (phase: string, status: string, more: object = {}) => write('progress', { phase, status, ...more })
    report('planning', 'running')
    await wait(state.stepMs)
    report('planning', 'done', { detail: `${total} roles` })

    for (const role of team) {
      if (created.length === state.failure?.after) {
        const { detail } = state.failure
        report('creating_agents', 'error', { current: created.length, total })
        return write('error', { phase: 'creating_agents', detail, partial_success: created.length > 0, created })
      }
      report('creating_agents', 'running', { detail: role.display_name, current: created.length, total })
      await wait(state.stepMs)
      // Cancelled: agents that already exist are kept.
      if (signal.aborted) return
      const { agent_key, display_name, provider, model, description } = role
      const fields = { agent_key, display_name, provider, model: model || undefined, agent_description: description }
      const agent = newAgent(fields, { owner: user.id, workspace })
      stateOf(agents).agents.push(agent)
      created.push({ agent_id: agent.id, agent_key, display_name, role_key: role.role_key, status: 'created' })
    }
    report('creating_agents', 'done', { total })
    report('assigning_skills', 'done', { detail: `${team.flatMap((role) => role.skill_slugs ?? []).length} skills` })
    write('complete', { created })
    send('health', {})
  })
}

const SKILLS: Record<string, string[]> = {
  ceo: ['documents', 'web-research', 'shift-plan'],
  coo: ['documents', 'shift-plan'],
  sales: ['order-lookup', 'zalo-tone-of-voice', 'allergens'],
  cskh: ['returns-and-refunds', 'order-lookup', 'zalo-tone-of-voice', 'allergens'],
}
