const texts = {
  title: 'Dashboard',
  description: 'AI assistants, communication channels, and customer operations hub',
  lastUpdated: 'Updated {{time}}',
  partlyFailed: 'Not everything could be loaded. What is shown may be out of date.',
  gettingStarted: {
    title: 'Get started with Tavelmir',
    description: 'Complete these steps to start using your AI assistant effectively.',
    dismiss: 'Dismiss',
    progress: '{{completed}} of {{total}} steps completed',
    createAgent: {
      title: 'Create an AI assistant',
      description: 'Create and configure your first AI assistant for your team.',
      action: 'Create assistant',
    },
    addKnowledge: {
      title: 'Add knowledge documents',
      description: 'Upload documents, products, or guidelines for the AI assistant to learn.',
      action: 'Add documents',
    },
    connectChannels: {
      title: 'Connect communication channels',
      description: 'Link your AI assistant to Facebook, Zalo, or chat widgets.',
      action: 'Connect channels',
    },
    testChat: {
      title: 'Try test conversation',
      description: "Test direct messaging to verify your assistant's answers.",
      action: 'Start chat',
    },
  },
  attention: {
    title: 'Attention center',
    severity: { critical: 'Critical', warning: 'Warning', info: 'Info', success: 'Stable' },
    database: {
      title: 'Database issue detected',
      description: 'Database status: {{status}}',
      action: 'Check config',
    },
    channels: {
      title: 'Channels need attention',
      description: 'One or more channel instances are not healthy.',
      action: 'Open Channels',
    },
    cron: { title: 'Scheduled tasks need attention', action: 'Open Scheduled Tasks' },
    quota: { title: 'Users nearing usage limit', action: 'Open Usage' },
    tracesError: {
      title: 'Recent requests failed',
      description: 'Open activity history to inspect the failure cause.',
      action: 'Open History',
    },
    tracesRunning: {
      title: 'Requests are still running',
      description: 'Some recent tasks are still in progress.',
      action: 'Open History',
    },
    allGood: {
      title: 'All systems are stable',
      description: 'No notable alerts were detected in the latest refresh.',
    },
  },
  statCards: {
    conversations: 'Conversations Today',
    users_one: '{{count}} user',
    users: '{{count}} users',
    pending: 'Pending Attention',
    unread_one: '{{count}} unread message',
    unread: '{{count}} unread messages',
    allClear: 'All clear',
    channels: 'Connected Channels',
    online: 'online',
    cost: 'AI Cost Today',
    requests_one: '{{count}} AI request',
    requests: '{{count}} AI requests',
    tokens: 'Tokens Today',
    inOut: '{{input}} in / {{output}} out',
    assistants: 'Active AI Assistants',
    ready: 'ready',
  },
  recentRequests: { viewAll: 'View All', unknownName: 'AI Assistant' },
  recentActivity: {
    title: 'Recent Activity & Conversations',
    empty: 'No recent activity recorded',
    emptyHint: 'Conversations from customers and assistants will appear here.',
    customer: 'Customer',
    resolved: 'Resolved',
    needsHelp: 'Needs Help',
    responding: 'Responding...',
  },
  systemHealth: {
    channels: 'Customer Channels',
    manage: 'Manage',
    noChannels: 'No channels connected yet.',
    connect: 'Connect a channel',
    channelsActive_one: '{{active}} of {{total}} channel active',
    channelsActive: '{{active}} of {{total}} channels active',
    moreChannels_one: '+{{count}} more channel',
    moreChannels: '+{{count}} more channels',
    operational: 'System Operational',
    impaired: 'System impaired',
    unknown: 'System state unknown',
    checking: 'Checking the system…',
    uptime: 'Uptime',
    diagnostics: 'Diagnostics',
  },
  aiWorkforce: {
    title: 'AI Workforce',
    view: 'View Assistants',
    empty: 'No AI assistants deployed yet',
    create: 'Create your first assistant',
    active_one: '{{active}} of {{total}} assistant ready',
    active: '{{active}} of {{total}} assistants ready',
    ready: 'Ready',
    idle: 'Idle',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    overview: typeof texts
  }
}
