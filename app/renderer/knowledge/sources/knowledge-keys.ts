type Id = string | undefined

interface TrashFilter {
  query?: string
  kinds?: readonly string[]
  limit?: number
  offset?: number
}

/** The query keys of the knowledge base. `all` is the prefix of every key. */
export const knowledgeKeys = {
  all: ['knowledge'],
  sources: (params: object) => ['knowledge', 'sources', params],
  source: (teamId: Id, sourceId: Id) => ['knowledge', 'source', teamId ?? '', sourceId ?? ''],
  facts: (teamId: Id, sourceId: Id) => ['knowledge', 'facts', teamId ?? '', sourceId ?? ''],
  versions: (teamId: Id, sourceId: Id) => ['knowledge', 'versions', teamId ?? '', sourceId ?? ''],
  read: (teamId: Id, sourceId: Id) => ['knowledge', 'read', teamId ?? '', sourceId ?? ''],
  status: (teamId: Id, sourceId: Id) => ['knowledge', 'status', teamId ?? '', sourceId ?? ''],
  search: (teamId: Id, query: string) => ['knowledge', 'search', teamId ?? '', query],
  review: (teamId: Id) => ['knowledge', 'review', teamId ?? ''],
  trash: (teamId: Id, { query, kinds, limit, offset }: TrashFilter = {}) => [
    'knowledge',
    'trash',
    teamId ?? '',
    query || '',
    [...(kinds ?? [])].sort(),
    limit || 20,
    offset || 0,
  ],
}
