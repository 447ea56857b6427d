/**
 * All paths of the dashboard. Static segments win over parameters, so `/agents/summon` isn't the page of an agent. For
 * links to a record use the functions below. They encode its id, and the router decodes it again.
 */
export const ROUTES = {
  OVERVIEW: '/overview',
  CHAT: '/chat',
  CHAT_PATTERN: '/chat/:sessionKey?',
  AGENTS: '/agents',
  AGENT_DETAIL: '/agents/:id',
  AGENT_SUMMON: '/agents/summon',
  AGENT_CODEX_POOL: '/agents/:id/codex-pool',
  CHANNELS: '/channels',
  CHANNEL_DETAIL: '/channels/:id',
  CUSTOMER_CONNECTIONS: '/customer-connections',
  CUSTOMER_CONNECTION_DETAIL: '/customer-connections/:id',
  ZALO_ACCOUNTS: '/zalo-accounts',
  INTEGRATIONS: '/integrations',
  CUSTOMER_INBOX: '/customer-inbox',
  CUSTOMER_INBOX_DETAIL: '/customer-inbox/:id',
  CUSTOMER_GROUP_INBOX: '/customer-inbox/groups',
  CUSTOMER_GROUP_INBOX_DETAIL: '/customer-inbox/groups/:id',
  CUSTOMERS: '/customers',
  CUSTOMER_DETAIL: '/customers/:id',
  CUSTOMER_CARE_CAMPAIGNS: '/customers/care-campaigns',
  CUSTOMER_CARE_CAMPAIGN_DETAIL: '/customers/care-campaigns/:id',
  CONTACTS: '/contacts',
  CLI_CREDENTIALS: '/cli-credentials',
  SKILLS: '/skills',
  SKILL_DETAIL: '/skills/:id',
  HOOKS: '/hooks',
  HOOK_DETAIL: '/hooks/:id',
  TTS: '/tts',
  MEMORY: '/memory',
  KNOWLEDGE: '/knowledge',
  AI_DATA: '/ai-data',
  AI_DATA_DETAIL: '/ai-data/:datasetId',
  STORAGE: '/storage',
  PRODUCT_CATALOG: '/product-catalog',
  PRODUCT_CATALOG_DETAIL: '/product-catalog/:productId',
  PRODUCT_CATALOG_IMPORT: '/product-catalog/import',
  ORDERS: '/orders',
  ORDER_CREATE: '/orders/new',
  ORDER_DETAIL: '/orders/:id',
  ORDER_EDIT: '/orders/:id/edit',
  SESSIONS: '/sessions',
  SESSION_DETAIL: '/sessions/:key',
  ACTIVITY: '/activity',
  TRACES: '/traces',
  TRACE_DETAIL: '/traces/:id',
  APPROVALS: '/approvals',
  NODES: '/nodes',
  LOGS: '/logs',
  CRON: '/cron',
  CRON_DETAIL: '/cron/:id',
  USAGE: '/usage',
  PENDING_MESSAGES: '/pending-messages',
  ADMINISTRATION: '/administration',
  API_KEYS: '/api-keys',
  BACKUP_RESTORE: '/backup-restore',
  IMPORT_EXPORT: '/import-export',
  BILLING: '/billing',
  WALLET: '/wallet',
  CONFIG: '/config',
  ACCEPT_INVITE: '/accept-invite',
} as const

export const chatPath = (sessionKey?: string) => (sessionKey ? at(ROUTES.CHAT, sessionKey) : ROUTES.CHAT)
export const agentPath = (id: string) => at(ROUTES.AGENTS, id)
export const channelPath = (id: string) => at(ROUTES.CHANNELS, id)
export const customerConnectionPath = (id: string) => at(ROUTES.CUSTOMER_CONNECTIONS, id)
export const inboxPath = (id: string) => at(ROUTES.CUSTOMER_INBOX, id)
export const groupInboxPath = (id: string) => at(ROUTES.CUSTOMER_GROUP_INBOX, id)
export const customerPath = (id: string) => at(ROUTES.CUSTOMERS, id)
export const careCampaignPath = (id: string) => at(ROUTES.CUSTOMER_CARE_CAMPAIGNS, id)
export const hookPath = (id: string) => at(ROUTES.HOOKS, id)
export const aiDataPath = (datasetId: string) => at(ROUTES.AI_DATA, datasetId)
export const productPath = (productId: string) => at(ROUTES.PRODUCT_CATALOG, productId)
export const orderPath = (id: string) => at(ROUTES.ORDERS, id)
export const orderEditPath = (id: string) => `${at(ROUTES.ORDERS, id)}/edit`
export const sessionPath = (key: string) => at(ROUTES.SESSIONS, key)
export const tracePath = (id: string) => at(ROUTES.TRACES, id)
export const cronPath = (id: string) => at(ROUTES.CRON, id)

function at(list: string, id: string): string {
  return `${list}/${encodeURIComponent(id)}`
}
