const texts = {
  title: 'Conversations',
  description: 'Browse and manage conversations',
  search: 'Search conversations...',
  columns: {
    conversation: 'Conversation',
    agent: 'AI Assistant',
    context: 'Context',
    messages: 'Messages',
    updated: 'Updated',
  },
  empty: {
    title: 'No conversations yet',
    description: 'Conversations will appear here once you start chatting with an AI assistant.',
    noMatch: 'No matching conversations',
    noMatchDescription: 'Try a different search term.',
  },
  context: {
    usage: '~{{used}} / {{window}} tokens ({{percent}}%)',
    compacted_one: 'Compacted once',
    compacted: 'Compacted {{count}} times',
  },
  detail: {
    back: 'Back to conversations',
    rename: 'Rename conversation',
    messages: 'messages',
    in: 'in',
    out: 'out',
    empty: 'No messages in this conversation',
    reset: 'Reset',
    delete: 'Delete',
  },
  deleteDialog: {
    title: 'Delete Conversation',
    description: 'This will permanently delete all messages in this conversation.',
  },
  resetDialog: {
    title: 'Reset Conversation',
    description: 'This will clear all messages to start a fresh conversation.',
  },
  summary: { title: 'Summary', more: 'Show more', less: 'Show less' },
  system: { title: 'System Message', show: 'show details', hide: 'hide' },
  toast: {
    deleted: 'Conversation deleted',
    deleteFailed: 'Failed to delete conversation',
    reset: 'Conversation reset',
    resetFailed: 'Failed to reset conversation',
    updated: 'Conversation updated',
    updateFailed: 'Failed to update conversation',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    sessions: typeof texts
  }
}
