const texts = {
  title: 'Activity Log',
  description: 'Audit trail of admin and configuration changes.',
  filters: {
    action: 'Action',
    allActions: 'All Actions',
    entity: 'Entity Type',
    allEntities: 'All Entities',
    agent: 'AI Assistant',
  },
  actions: {
    created: 'AI Assistant Created',
    updated: 'AI Assistant Updated',
    deleted: 'AI Assistant Deleted',
  },
  columns: {
    action: 'Action',
    actor: 'Actor',
    entity: 'Entity',
    entityId: 'Entity ID',
    ipAddress: 'IP Address',
    time: 'Time',
  },
  empty: {
    title: 'No activity logs',
    description: 'Activity logs will appear here when admin actions are performed.',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    activity: typeof texts
  }
}
