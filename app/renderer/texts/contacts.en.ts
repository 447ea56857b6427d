const texts = {
  title: 'Contacts',
  description: 'Auto-collected contacts from all channel interactions.',
  search: 'Search by name, username, or ID...',
  filter: 'Filter',
  filters: {
    channel: 'Channel',
    allChannels: 'All Channels',
    type: 'Type',
    allTypes: 'All Types',
    user: 'User',
    group: 'Group',
    topic: 'Topic',
  },
  selected: '{{count}} selected',
  select: 'Select {{name}}',
  selectAll: 'Select all on this page',
  empty: {
    title: 'No contacts',
    description: 'Contacts will appear here as users interact with your AI assistants through channels.',
    filteredTitle: 'No matching contacts',
    filteredDescription: 'Try a different search term or filter.',
  },
  table: {
    name: 'Name',
    username: 'Username',
    senderId: 'Sender ID',
    channel: 'Channel',
    type: 'Type',
    lastSeen: 'Last Seen',
  },
  merged: 'Merged',
  merge: {
    title: 'Merge Contacts',
    description:
      'Link selected contacts to an organization user identity. This identifies them as the same person across channels.',
    action: 'Merge',
    unmerge: 'Unmerge',
    choice: 'Merge into',
    linkExisting: 'Link to existing user',
    selectUser: 'Select an organization user...',
    createNew: 'Create new user',
    displayName: 'Display Name',
    displayNamePlaceholder: 'e.g. John Doe',
    userId: 'User ID',
    userIdPlaceholder: 'Unique identifier',
    defaultUserId: 'Default: {{id}}',
    success: 'Contacts merged successfully',
    failed: 'Failed to merge contacts',
    unmerged: 'Contacts unmerged successfully',
    unmergeFailed: 'Failed to unmerge contacts',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    contacts: typeof texts
  }
}
