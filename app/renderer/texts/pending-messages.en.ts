const texts = {
  title: 'Pending Messages',
  description: 'Buffered channel messages awaiting AI assistant processing',
  emptyTitle: 'No pending messages',
  emptyDescription:
    'No buffered message groups found. Messages appear here when channels buffer incoming messages before AI assistant processing.',
  howItWorks: {
    title: 'How it works',
    step1: 'Messages from channels are buffered while the AI assistant is busy or offline.',
    step2:
      'When a buffer reaches the threshold (50 messages by default), it is compacted automatically: the older messages are summarized and the 15 most recent are kept.',
    step3: "On the assistant's next turn, the summary and the recent messages are added as context.",
    compactAction: 'starts the summarization right away.',
    clearAction: "permanently deletes a group's buffered messages.",
  },
  columns: {
    channel: 'Channel',
    group: 'Group',
    messages: 'Messages',
    status: 'Status',
    lastActivity: 'Last Activity',
    actions: 'Actions',
  },
  topic: '> topic:{{topic}}',
  compacted: 'Compacted',
  raw: 'Raw',
  compact: 'Compact',
  compacting: 'Compacting…',
  clear: 'Clear',
  dialog: {
    title: 'Messages — {{name}}',
    noMessages: 'No messages found.',
    summary: 'Summary',
  },
  confirmClear: {
    title: 'Clear messages?',
    description: 'This will permanently delete all messages in {{channel}} / {{key}}. This action cannot be undone.',
    confirm: 'Clear',
  },
  toast: {
    compacted: 'Compaction complete',
    compactedDescription: 'All messages deleted (no AI service configured)',
    compacting: 'Compacting…',
    compactingDescription: 'AI summarization running in background. List will refresh automatically.',
    failedCompact: 'Compaction failed',
    cleared: 'Messages cleared',
    failedClear: 'Failed to clear messages',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'pending-messages': typeof texts
  }
}
