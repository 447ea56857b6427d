type Id = string | undefined

/**
 * Query keys that gateway events invalidate, or that several areas use. `all` is the prefix of all keys of its group,
 * so invalidating it invalidates the whole group. For a further key, append to it: `[...queryKeys.orders.all, id]`. All
 * other query keys are defined in the file of their query.
 */
export const queryKeys = {
  agents: {
    all: ['agents'],
    detail: (id: Id) => ['agents', id ?? ''],
  },
  config: { all: ['config'] },
  contacts: { all: ['contacts'] },
  cron: { all: ['cron'] },
  customerInbox: {
    all: ['customerInbox'],
    conversationLists: ['customerInbox', 'conversations'],
    messages: (id: Id) => ['customerInbox', 'messages', id ?? ''],
    unreadTotal: ['customerInbox', 'unreadTotal'],
  },
  orders: { all: ['orders'] },
  pairing: { all: ['pairing'] },
  sessions: { all: ['sessions'] },
  skills: { all: ['skills'] },
  traces: {
    all: ['traces'],
    // Not below `all`: a trace can be large, so it must not be refetched with every change of the lists.
    details: ['trace'],
    detail: (id: Id) => ['trace', id ?? ''],
  },
  usage: { all: ['usage'] },
  users: { all: ['users'] },
  // Without `all`, because they are invalidated individually, also after payments.
  workspace: {
    wallet: (tenantId: string) => ['workspace', 'wallet', tenantId],
    ledger: (tenantId: string) => ['workspace', 'ledger', tenantId],
  },
} as const
