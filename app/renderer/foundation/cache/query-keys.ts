/** What narrows a list: filters, search text, paging. It becomes part of the key as it stands. */
type Filter = object | undefined
type Id = string | undefined

/**
 * The keys of the query cache by family. `all` begins every key of its family: marking it stale marks them all.
 * A hook that needs a further key appends its own elements to `all`.
 */
export const queryKeys = {
  agents: {
    all: ['agents'],
    detail: (id: Id) => ['agents', id ?? ''],
    access: (id: Id) => ['agents', id ?? '', 'access'],
    files: (id: Id) => ['agents', id ?? '', 'files'],
    links: (id: Id) => ['agents', id ?? '', 'links'],
    instances: (id: Id) => ['agents', id ?? '', 'instances'],
    systemPromptPreview: (agentKey: Id, mode: string, variant = 'base') => [
      'agents',
      agentKey ?? '',
      'system-prompt-preview',
      mode,
      variant,
    ],
  },
  skills: {
    all: ['skills'],
    runtimes: ['skills', 'runtimes'],
    agentGrants: (agentId: Id) => ['skills', 'agent', agentId ?? ''],
  },
  config: {
    all: ['config'],
    defaults: ['config', 'defaults'],
    conversationSummary: (tenantId: Id) => ['config', 'conversation-summary', tenantId ?? ''],
  },
  channels: {
    all: ['channels'],
    list: (filter: Filter) => ['channels', filter],
    detail: (id: Id) => ['channels', 'detail', id ?? ''],
  },
  composio: {
    all: ['composio'],
    tenantStatus: ['composio', 'tenant-status'],
    settings: ['composio', 'settings'],
    connections: ['composio', 'connections'],
  },
  customerInbox: {
    all: ['customerInbox'],
    conversationLists: ['customerInbox', 'conversations'],
    conversations: (filter: Filter) => ['customerInbox', 'conversations', filter],
    messages: (id: Id) => ['customerInbox', 'messages', id ?? ''],
    unreadTotal: ['customerInbox', 'unreadTotal'],
  },
  customers: {
    all: ['customers'],
    list: (params: Filter) => ['customers', 'list', params],
    detail: (id: Id) => ['customers', 'detail', id ?? ''],
    conversations: (id: Id, params: Filter) => ['customers', id ?? '', 'conversations', params],
    summaries: (id: Id) => ['customers', id ?? '', 'conversationSummaries'],
  },
  customerCare: {
    all: ['customerCare'],
    campaigns: ['customerCare', 'campaigns'],
    campaign: (id: Id) => ['customerCare', 'campaigns', id ?? ''],
    conversationSubscription: (id: Id) => ['customerCare', 'subscription', id ?? ''],
  },
  contacts: {
    all: ['contacts'],
    list: (filter: Filter) => ['contacts', filter],
    resolve: (ids: readonly string[]) => ['contacts', 'resolve', [...ids].sort().join(',')],
  },
  users: {
    all: ['users'],
    search: (query: Filter) => ['users', 'search', query],
  },
  tenantUsers: { all: ['tenantUsers'] },
  builtinTools: { all: ['builtinTools'] },
  cron: { all: ['cron'] },
  usage: { all: ['usage'] },
  tts: { all: ['tts'] },
  apiKeys: { all: ['apiKeys'] },
  cliCredentials: { all: ['cliCredentials'] },
  pairing: { all: ['pairing'] },
  hooks: {
    all: ['hooks'],
    list: (filter: Filter) => ['hooks', filter],
    detail: (id: Id) => ['hooks', id ?? ''],
    history: (id: Id) => ['hooks', id ?? '', 'history'],
  },
  providers: {
    all: ['providers'],
    models: (id: Id) => ['providers', id ?? '', 'models'],
  },
  memory: {
    all: ['memory'],
    list: (filter: Filter) => ['memory', filter],
  },
  knowledge: {
    all: ['knowledge'],
    sources: (params: Filter) => ['knowledge', 'sources', params],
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
  },
  aiData: {
    all: ['ai-data'],
    datasets: (params: Filter) => ['ai-data', 'datasets', params],
    dataset: (id: Id) => ['ai-data', 'dataset', id ?? ''],
    schemaVersions: (id: Id) => ['ai-data', 'schema-versions', id ?? ''],
    query: (id: Id, body: Filter) => ['ai-data', 'query', id ?? '', body],
    record: (id: Id, recordId: Id) => ['ai-data', 'record', id ?? '', recordId ?? ''],
    recordRevisions: (id: Id, recordId: Id) => ['ai-data', 'record-revisions', id ?? '', recordId ?? ''],
    importOperation: (id: Id) => ['ai-data', 'import-operation', id ?? ''],
    importErrors: (id: Id, params: Filter) => ['ai-data', 'import-errors', id ?? '', params],
    settings: ['ai-data', 'settings'],
  },
  orders: {
    all: ['orders'],
    list: (params: Filter) => ['orders', 'list', params],
    detail: (id: Id) => ['orders', 'detail', id ?? ''],
  },
  productCatalog: {
    all: ['product-catalog'],
    config: ['product-catalog', 'config'],
    teamProducts: ['product-catalog', 'products'],
    products: (filters: { search?: string; status?: string }) => ['product-catalog', 'products', filters],
    teamTrash: ['product-catalog', 'trash'],
    trash: (filters: { search?: string; cursor?: string }) => ['product-catalog', 'trash', filters],
    product: (id: Id) => ['product-catalog', 'product', id ?? ''],
    previews: (productId: Id) => ['product-catalog', 'preview', productId ?? ''],
    preview: (productId: Id, variantId: Id) => ['product-catalog', 'preview', productId ?? '', variantId ?? ''],
    purgeOperation: (id: Id) => ['product-catalog', 'purge-operation', id ?? ''],
    knowledgeLinks: (productId: Id) => ['product-catalog', 'knowledge-links', productId ?? ''],
    aiStatus: (productId: Id, revision: number | undefined) => [
      'product-catalog',
      'ai-status',
      productId ?? '',
      revision,
    ],
    knowledgeSources: ['product-catalog', 'knowledge-sources'],
    importOperation: (id: Id) => ['product-catalog', 'import-operation', id ?? ''],
    importErrors: (id: Id) => ['product-catalog', 'import-errors', id ?? ''],
    operations: ['product-catalog', 'operations'],
  },
  sessions: {
    all: ['sessions'],
    list: (options: Filter) => ['sessions', options],
    record: (key: string) => ['sessions', 'record', key],
    // A whole conversation isn't read again after every run of the workspace.
    preview: (key: string) => ['session-preview', key],
  },
  executionTasks: {
    all: ['executionTasks'],
    detail: (id: Id) => ['executionTasks', id ?? ''],
  },
  traces: {
    all: ['traces'],
    list: (filter: Filter) => ['traces', filter],
    errors: (filter: Filter) => ['traces', 'errors', filter],
    // One trace can be large. It is read again only when it changes itself, not with the lists.
    details: ['trace'],
    detail: (id: Id) => ['trace', id ?? ''],
  },
  billing: {
    all: ['billing'],
    config: ['billing', 'config'],
    plans: ['billing', 'plans'],
    subscription: ['billing', 'subscription'],
    orders: (paging: { limit?: number; offset?: number }) => ['billing', 'orders', paging],
    order: (id: Id) => ['billing', 'order', id || ''],
    receipts: (value: unknown) => ['billing', 'receipts', value],
  },
  // The three below share their first element and are made stale one by one.
  workspaceWallet: {
    wallet: (tenantId: string) => ['workspace', 'wallet', tenantId],
    ledger: (tenantId: string, count = 20, offset = 0) => ['workspace', 'wallet', 'ledger', tenantId, count, offset],
  },
  workspaceCredits: {
    balance: (tenantId: string) => ['workspace', 'credits', tenantId],
  },
  workspaceAi: {
    catalog: (tenantId: string) => ['workspace', 'ai', 'catalog', tenantId],
  },
  tenants: {
    all: ['tenants'],
    detail: (id: Id) => ['tenants', 'detail', id ?? ''],
    users: (id: Id) => ['tenants', 'users', id ?? ''],
  },
} as const

interface TrashFilter {
  query?: string
  kinds?: readonly string[]
  limit?: number
  offset?: number
}
