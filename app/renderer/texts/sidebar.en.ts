const texts = {
  groups: {
    assistants: 'AI',
    sales: 'Sales & Support',
    channels: 'Channels & Connections',
    reports: 'Reports',
    billing: 'Wallet & Billing',
    settings: 'Settings',
  },
  nav: {
    overview: 'Dashboard',
    chat: 'Chat',
    agents: 'AI Assistants',
    knowledge: 'AI Documents',
    memory: 'Memory',
    skills: 'Skills',
    cron: 'Scheduled Tasks',
    approvals: 'Approvals',
    customerInbox: 'Inbox',
    groupInbox: 'Team Inbox',
    customers: 'Customers',
    customerCare: 'Care Campaigns',
    orders: 'Orders',
    productCatalog: 'Product Catalog',
    channels: 'Chat Channels',
    customerConnections: 'Customer Connections',
    zaloAccounts: 'Manage Zalo',
    contacts: 'Contacts',
    pendingMessages: 'Pending Messages',
    nodes: 'Devices',
    integrations: 'Apps',
    activity: 'Activity Log',
    usage: 'Usage & Costs',
    sessions: 'Conversations',
    traces: 'Traces',
    logs: 'Logs',
    wallet: 'Wallet',
    billing: 'Plans & Billing',
    storage: 'Storage',
    aiData: 'AI Data',
    permissions: 'Permissions & Members',
    apiKeys: 'API Keys',
    importExport: 'Import & Export',
    hooks: 'Hooks',
    cliCredentials: 'CLI Credentials',
    tts: 'AI Voice (TTS)',
    backupRestore: 'Backup & Restore',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    sidebar: typeof texts
  }
}
