import { createHash, randomUUID } from 'node:crypto'
import type { EpisodicSummary, MemoryDocument } from '@/resources/memory/use-memory'
import { allow, defineArea, notFound } from '../area'
import { fold } from '../search'

interface StoredDocument extends MemoryDocument {
  content: string
  created_at: string
  isIndexed: boolean
}

interface MemoryState {
  documents: StoredDocument[]
  episodes: (EpisodicSummary & { agent_id: string; session_key: string })[]
}

/** The memory of the agents: documents, and summaries of past conversations. */
export const memory = defineArea<MemoryState>({
  name: 'memory',
  seed: ({ slug }) => (slug === 'lotus-coffee' ? { documents: sampleDocuments(), episodes: EPISODES } : emptyState()),
  reads: {},
  routes: {
    'GET /v1/memory/documents': ({ state }) => state.documents.map(listed),
    'GET /v1/agents/:id/memory/documents': ({ state, path, query }) => {
      const user = query.get('user_id')
      const documents = state.documents.filter((one) => one.agent_id === path.id && (!user || one.user_id === user))
      return documents.map(listed)
    },
    'GET /v1/agents/:id/memory/documents/*path': ({ state, path, query }) => {
      const document = documentOf(state, path, query.get('user_id'))
      const chunk_count = chunksOf(document).length
      const { content, created_at, isIndexed } = document
      return { content, created_at, chunk_count, embedded_count: isIndexed ? chunk_count : 0 }
    },
    'PUT /v1/agents/:id/memory/documents/*path': ({ state, path, params }) => {
      const { content = '', user_id = '' } = params
      storeDocument(state, String(path.id), String(path.path), String(content), String(user_id))
    },
    'DELETE /v1/agents/:id/memory/documents/*path': ({ state, path, query }) => {
      const document = documentOf(state, path, query.get('user_id'))
      state.documents = state.documents.filter((one) => one !== document)
    },
    'GET /v1/agents/:id/memory/chunks': ({ state, path, query }) =>
      chunksOf(documentOf(state, { id: path.id ?? '', path: query.get('path') ?? '' }, query.get('user_id'))),
    'POST /v1/agents/:id/memory/index': ({ state, path, params }) => {
      documentOf(state, { id: path.id ?? '', path: params.path }, params.user_id).isIndexed = true
    },
    'POST /v1/agents/:id/memory/index-all': ({ state, path, params }) => {
      for (const document of state.documents)
        if (document.agent_id === path.id && (!params.user_id || document.user_id === params.user_id))
          document.isIndexed = true
    },
    'POST /v1/agents/:id/memory/search': allow('viewer', ({ state, path, params }) => {
      const wanted = fold(String(params.query))
      const results = state.documents
        .filter(({ agent_id }) => agent_id === path.id)
        .flatMap((document) =>
          chunksOf(document)
            .filter(({ text_preview }) => fold(text_preview).includes(wanted))
            .map(({ start_line, end_line, text_preview: snippet }, index) => ({
              path: document.path,
              start_line,
              end_line,
              snippet,
              score: index === 0 ? 0.87 : 0.456,
              scope: document.user_id ? 'personal' : 'global',
            })),
        )
      return { results: results.slice(0, params.max_results || 10) }
    }),
    'GET /v1/agents/:id/episodic': ({ state, path, query }) =>
      state.episodes.filter(({ agent_id }) => agent_id === path.id).slice(0, Number(query.get('limit')) || 50),
    'POST /v1/agents/:id/episodic/search': allow('viewer', ({ state, path, params }) => {
      const wanted = fold(String(params.query))
      return state.episodes
        .filter(({ agent_id, summary }) => agent_id === path.id && fold(summary).includes(wanted))
        .map(({ id, l0_abstract, created_at, session_key }) => ({
          episodic_id: id,
          l0_abstract,
          created_at,
          session_key,
          score: 0.876,
        }))
    }),
    'GET /v1/embedding/status': () => ({ configured: true, model: 'echo-embed' }),
  },
})

const emptyState = (): MemoryState => ({ documents: [], episodes: [] })

function listed({ agent_id, path, user_id, hash, updated_at }: StoredDocument): MemoryDocument {
  return { agent_id, path, user_id, hash, updated_at }
}

function documentOf({ documents }: MemoryState, key: Record<string, string>, user: unknown): StoredDocument {
  const found = documents.find(
    (one) => one.agent_id === key.id && one.path === key.path && (one.user_id ?? '') === (user ?? ''),
  )
  if (!found) throw notFound('Memory document')
  return found
}

function storeDocument(state: MemoryState, agent_id: string, path: string, content: string, user_id: string) {
  const now = new Date().toISOString()
  const isSame = (one: StoredDocument) =>
    one.agent_id === agent_id && one.path === path && (one.user_id ?? '') === user_id
  const existing = state.documents.find(isSame)
  const hash = createHash('sha256').update(content).digest('hex')
  const changes = { content, hash, updated_at: now, isIndexed: false }
  if (existing) Object.assign(existing, changes)
  else state.documents.unshift({ agent_id, path, user_id: user_id || undefined, created_at: now, ...changes })
}

const LINES_PER_CHUNK = 4

function chunksOf({ content, path, isIndexed }: StoredDocument) {
  const lines = content ? content.split('\n') : []
  return Array.from({ length: Math.ceil(lines.length / LINES_PER_CHUNK) }, (_, index) => ({
    id: `${path}-${index}`,
    start_line: index * LINES_PER_CHUNK + 1,
    end_line: Math.min(lines.length, (index + 1) * LINES_PER_CHUNK),
    has_embedding: isIndexed,
    text_preview: lines.slice(index * LINES_PER_CHUNK, (index + 1) * LINES_PER_CHUNK).join('\n'),
  }))
}

const TEXTS: [agent: string, path: string, content: string, user?: string][] = [
  [
    'agent-care',
    'shop/opening-hours.md',
    '# Opening hours\n\nEvery day from 7:00 to 22:00.\nOn Tết the shop opens at 9:00.\n\nThe terrace closes when it rains.',
  ],
  [
    'agent-care',
    'shop/allergens.md',
    '# Allergens\n\nThe egg coffee holds raw egg yolk.\nCoconut coffee is free of milk.',
  ],
  ['agent-care', 'people/minh.md', 'Likes his cold brew without ice.\nComes on Tuesdays.', 'customer-1'],
  [
    'agent-care',
    'groups/regulars.md',
    'The group meets on the first Sunday of the month.',
    'group:telegram:-100123456',
  ],
  ['agent-orders', 'rules/delivery.md', '# Delivery\n\nFree within 3 km from 150.000 VNĐ.\nOtherwise 20.000 VNĐ.'],
]

function sampleDocuments(): StoredDocument[] {
  const state = emptyState()
  for (const [agent, path, content, user = ''] of TEXTS) storeDocument(state, agent, path, content, user)
  return state.documents.map((document, index) => ({ ...document, isIndexed: index > 0 }))
}

const episode = (
  source_type: EpisodicSummary['source_type'],
  l0_abstract: string,
  summary: string,
  hoursAgo: number,
) => ({
  id: randomUUID(),
  agent_id: 'agent-care',
  source_type,
  l0_abstract,
  summary,
  key_topics: ['orders', 'opening hours'],
  turn_count: 14,
  token_count: 3_120,
  created_at: new Date(Date.now() - hoursAgo * 3_600_000).toISOString(),
  session_key: 'agent:agent-care:zalo:1',
})

const EPISODES = [
  episode(
    'session',
    'A customer changed the time of a pick-up',
    'The customer moved the pick-up of four egg coffees from 9:00 to 10:30 and asked for a receipt with the company’s name.',
    3,
  ),
  episode(
    'v2_daily',
    'Wednesday: mostly questions about the holidays',
    'Eighteen people asked whether the shop opens on Tết. Two asked for a table for ten.',
    26,
  ),
  episode('manual', 'How refunds are made', 'Refunds go to the card that was charged, within three working days.', 240),
]
