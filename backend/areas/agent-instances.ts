import type { AgentInstance, InstanceFile } from '@/agent-editor/instances/use-agent-instances'
import { type Call, defineArea } from '../area'
import { agentOf, agents } from './agents'

interface StoredInstance extends Omit<AgentInstance, 'file_count'> {
  files: InstanceFile[]
}

type AgentInstancesState = Record<string, StoredInstance[]>

/** The files that predefined agents keep for each of their users, by agent id. */
export const agentInstances = defineArea<AgentInstancesState>({
  name: 'agent-instances',
  seed: ({ slug }) => (slug === 'lotus-coffee' ? lotusInstances() : {}),
  routes: {
    'GET /v1/agents/:id/instances': (call) => ({
      instances: instancesOf(call).map(({ files, ...instance }) => ({ ...instance, file_count: files.length })),
    }),
    'GET /v1/agents/:id/instances/:userId/files': (call) => ({
      files: instancesOf(call).find(({ user_id }) => user_id === call.path.userId)?.files ?? [],
    }),
    'PUT /v1/agents/:id/instances/:userId/files/:name': (call) => {
      const instances = instancesOf(call)
      const { userId = '', name = '' } = call.path
      const instance = instances.find(({ user_id }) => user_id === userId) ?? { user_id: userId, files: [] }
      if (!instances.includes(instance)) instances.push(instance)
      const content = String(call.params.content ?? '')
      const file = instance.files.find(({ file_name }) => file_name === name)
      if (file) file.content = content
      else instance.files.push({ file_name: name, content })
    },
  },
})

function instancesOf({ state, path, stateOf }: Call<AgentInstancesState>): StoredInstance[] {
  const { id } = agentOf(stateOf(agents), path.id)
  state[id] ??= []
  return state[id]
}

function lotusInstances(): AgentInstancesState {
  const instance = (user_id: string, minutesAgo: number, notes?: string, metadata?: AgentInstance['metadata']) => ({
    user_id,
    last_seen_at: new Date(Date.now() - minutesAgo * 60_000).toISOString(),
    metadata,
    files: notes ? [{ file_name: 'USER.md', content: notes }] : [],
  })
  const huy = instance('386246614', 5 * 60, '# Vũ Gia Huy\n\n- Drinks cold brew without sugar.\n- Writes in English.\n')
  huy.files.push(
    { file_name: 'MEMORY.md', content: '- Asked for the opening hours in Đà Lạt twice.\n' },
    { file_name: 'ORDERS.md', content: '- Cold brew, 500 ml\n' },
  )
  const care = [
    instance(
      'zalo:8801234567890',
      2,
      `# Nguyễn Thị Mai

- Thường đặt cà phê sữa đá ít đường, giao trước 8 giờ sáng.
- Dị ứng đậu phộng. Luôn nhắc quán trước khi xác nhận đơn.
- Gọi là "chị Mai".
`,
      { display_name: 'Nguyễn Thị Mai' },
    ),
    huy,
    instance('zalo:8809876543210', 9 * 60),
    instance('-1001482236', 30, '# Ca sáng\n\n- Nhóm của cửa hàng Quận 1.\n', { chat_title: 'Ca sáng – Quận 1' }),
    instance('webchat:visitor-5c1e', 3 * 24 * 60, '- Asked about gift cards.\n'),
    instance('facebook:24680135792', 50 * 24 * 60, '# Hoàng Anh Thư\n'),
  ]
  return { 'agent-care': care }
}
