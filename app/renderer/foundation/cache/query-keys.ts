type Id = string | undefined

/**
 * The families of the query cache that an event makes stale for everybody, or that several areas read. `all` begins
 * every key of its family: marking it stale marks them all. Who needs a further key appends its own elements to it.
 * Every other family stands in the file that reads its data.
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
    // One trace can be large. It is read again only when it changes itself, not with the lists.
    details: ['trace'],
    detail: (id: Id) => ['trace', id ?? ''],
  },
  usage: { all: ['usage'] },
  users: { all: ['users'] },
  // Made stale one by one, by payments too.
  workspace: {
    wallet: (tenantId: string) => ['workspace', 'wallet', tenantId],
    ledger: (tenantId: string) => ['workspace', 'ledger', tenantId],
  },
} as const
