const texts = {
  title: 'API Keys',
  description: 'Create and manage API keys to connect external applications securely.',
  descriptionSelf: 'Manage your personal API keys for extension sync.',
  addKey: 'Create API Key',
  searchPlaceholder: 'Search keys...',
  emptyTitle: 'No API keys',
  emptyDescription: 'Create your first API key to connect external applications securely.',
  emptyTitleSelf: 'No User API Key yet',
  emptyDescriptionSelf: 'Create your first User API Key to use for extension sync.',
  never: 'Never',
  neverUsed: 'Never used',
  tenantBadgeSystem: 'System',
  tenantBadgeUnknown: 'Unknown',
  columns: {
    name: 'Name',
    scopes: 'Scopes',
    principal: 'Principal',
    purpose: 'Purpose',
    tenant: 'Tenant',
    status: 'Status',
    expiry: 'Expiry',
    lastUsed: 'Last Used',
    actions: 'Actions',
  },
  principal: { user: 'User', system: 'System', tenant: 'Organization' },
  purpose: { gateway: 'Gateway' },
  status: { active: 'Active', expired: 'Expired', revoked: 'Revoked' },
  created: {
    title: 'API Key Created',
    description: 'Copy this key now — it will not be shown again.',
    copy: 'Copy to clipboard',
    copied: 'Copied!',
    done: 'Done',
  },
  revoke: {
    title: 'Revoke API Key',
    description: 'Are you sure you want to revoke "{{name}}"? This cannot be undone.',
    confirmLabel: 'Revoke',
  },
  toast: {
    created: 'API key created',
    revoked: 'API key revoked',
    failedCreate: 'Failed to create API key',
    failedRevoke: 'Failed to revoke API key',
  },
  form: {
    title: 'Create API Key',
    name: 'Name',
    namePlaceholder: 'e.g. ci-deploy, dashboard-readonly',
    tenantSystem: 'Entire system (all organizations)',
    keyType: 'Key type',
    keyTypeOptions: { tenant: 'Organization/Admin API Key', user: 'Personal API Key' },
    ownerId: 'User ID',
    ownerIdPlaceholder: 'e.g. user-123, mkt.lead',
    userApiKeyHelp: 'Personal API keys lock extension sync to this user within the current organization.',
    userApiKeyScopesFixed: 'Personal API keys for the extension always use write permissions for sync.',
    scopes: 'Scopes',
    scopeDescriptions: {
      admin: 'Full organization admin access',
      read: 'Read-only access',
      write: 'Read and write access',
      approvals: 'Manage operation approvals',
      pairing: 'Manage connected devices',
      provision: 'Provision new organizations',
    },
    expiry: 'Expiry',
    expiryOptions: { never: 'Never', '7d': '7 days', '30d': '30 days', '90d': '90 days' },
    cancel: 'Cancel',
    create: 'Create',
    creating: 'Creating...',
  },
  codeDialog: {
    title: 'API Key Usage',
    description: 'Use this API key in request headers to connect securely.',
    copy: 'Copy',
    copied: 'Copied!',
    tabs: { curl: 'cURL', typescript: 'TypeScript', go: 'Go' },
    comments: {
      chat: 'Chat with an AI assistant (OpenAI-compatible)',
      listAgents: 'List AI assistants',
      listSessions: 'List conversations',
    },
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'api-keys': typeof texts
  }
}
