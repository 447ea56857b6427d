import { allow, type Call, defineArea, RequestError } from '../area'
import { agentOf, agents, newAgent } from './agents'
import { offerArchive, playOperation, readArchive } from './downloads'
import { skills } from './skills'

interface TransferState {
  mcpServers: { name: string; url: string; grants: number }[]
}

type Fields = Record<string, unknown>

/** Exports and imports agents, skills and MCP servers as archives. */
export const transfer = defineArea<TransferState>({
  name: 'transfer',
  seed: ({ slug }) => ({ mcpServers: slug === 'lotus-coffee' ? lotusServers() : [] }),
  routes: {
    'GET /v1/agents/:id/export/preview': ({ stateOf, path }) => {
      agentOf(stateOf(agents), path.id)
      return PREVIEW
    },
    'GET /v1/agents/:id/export': allow('admin', (call) => {
      const agent = agentOf(call.stateOf(agents), call.path.id)
      const sections = (call.query.get('sections') ?? '').split(',').filter(Boolean)
      return playOperation(sections, () => {
        const names = sections.map((name) => [name === 'config' ? 'agent_config' : name, true])
        const head = { version: 1, format: 'tar.gz', exported_at: new Date().toISOString(), agent_key: agent.agent_key }
        const manifest = { ...head, sections: Object.fromEntries(names) }
        return offerArchive(call, `${agent.agent_key}.tar.gz`, { manifest, agent })
      })
    }),
    'POST /v1/agents/import/preview': allow('admin', async ({ request }) => {
      const content = await readArchive(request)
      if (!content?.agent) throw new RequestError('INVALID_REQUEST', 'The file is not an archive of an agent')
      return content
    }),
    'POST /v1/agents/import': allow('admin', async (call) => {
      const form = await call.request.clone().formData()
      const content = await readArchive(call.request)
      return playOperation(['read', 'agent', 'context_files'], () => {
        const { agents: known } = call.stateOf(agents)
        const fields = (content?.agent ?? {}) as Fields
        const agent_key = String(form.get('agent_key') ?? fields.agent_key ?? '')
        if (!agent_key) throw new Error('The file is not an archive of an agent')
        if (known.some((one) => one.agent_key === agent_key))
          throw new Error(`An agent with the key "${agent_key}" already exists`)
        const name = form.get('display_name') ?? fields.display_name
        const added = { ...fields, agent_key, display_name: name ? String(name) : undefined }
        const agent = newAgent(added, { owner: call.user.id, workspace: call.workspace })
        known.push(agent)
        return { agent_id: agent.id }
      })
    }),
    'POST /v1/agents/:id/import': allow('admin', (call) => {
      const agent = agentOf(call.stateOf(agents), call.path.id)
      const included = (call.query.get('include') ?? '').split(',').filter(Boolean)
      return playOperation(['read', ...included], () => ({ agent_id: agent.id }))
    }),

    'GET /v1/skills/export/preview': (call) => {
      const { skills: custom, total_grants } = skillsOf(call)
      return { custom_skills: custom.length, total_grants }
    },
    'GET /v1/skills/export': allow('admin', (call) =>
      playOperation(['skills', 'grants'], () => offerArchive(call, '', { skills: skillsOf(call).skills })),
    ),
    'POST /v1/skills/import': allow('admin', async (call) => {
      const sent = listOf(await readArchive(call.request), 'skills')
      return playOperation(['read', 'skills'], () => {
        const { added, skipped } = addNew(call.stateOf(skills).skills, sent(), 'slug')
        return { skills_imported: added, skills_skipped: skipped, grants_applied: 0 }
      })
    }),
    'GET /v1/mcp/export/preview': ({ state }) => ({
      servers: state.mcpServers.length,
      agent_grants: state.mcpServers.reduce((sum, { grants }) => sum + grants, 0),
    }),
    'GET /v1/mcp/export': allow('admin', (call) =>
      playOperation(['servers'], () => offerArchive(call, '', { servers: call.state.mcpServers })),
    ),
    'POST /v1/mcp/import': allow('admin', async ({ request, state }) => {
      const sent = listOf(await readArchive(request), 'servers')
      return playOperation(['read', 'servers'], () => {
        const { added, skipped } = addNew(state.mcpServers, sent(), 'name')
        return { servers_imported: added, servers_skipped: skipped, grants_applied: 0 }
      })
    }),
  },
})

function lotusServers(): TransferState['mcpServers'] {
  return [
    { name: 'warehouse', url: 'https://mcp.example.com/warehouse', grants: 2 },
    { name: 'courier', url: 'https://mcp.example.com/courier', grants: 1 },
  ]
}

const PREVIEW = {
  context_files: 6,
  user_context_files_users: 3,
  user_profiles: 14,
  user_overrides: 0,
  memory_global: 12,
  memory_per_user: 31,
  cron_jobs: 2,
  workspace_files: 0,
}

function skillsOf({ stateOf }: Call<unknown>) {
  const { grants } = stateOf(agents)
  return {
    skills: stateOf(skills).skills.filter((skill) => !skill.is_system),
    total_grants: [...grants.values()].reduce((sum, granted) => sum + granted.size, 0),
  }
}

function listOf(content: Fields | undefined, name: string): () => Fields[] {
  return () => {
    const list = content?.[name]
    if (!Array.isArray(list)) throw new Error(`The file is not an archive of ${name}`)
    return list
  }
}

/** Adds the records whose `key` doesn't exist yet. */
function addNew<One extends object>(known: One[], sent: Fields[], key: keyof One & string) {
  const taken = new Set(known.map((one) => one[key]))
  const fresh = sent.filter((one) => !taken.has(one[key] as One[keyof One & string])) as One[]
  known.push(...fresh)
  return { added: fresh.length, skipped: sent.length - fresh.length }
}
