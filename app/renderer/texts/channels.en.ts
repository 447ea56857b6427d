const texts = {
  enabled: 'Enabled',
  disabled: 'Disabled',
  purpose: { internal: 'Internal', customer: 'Customer' },
  summary: {
    connected: 'Connected & Stable',
    connectedToPage: 'Linked to Page {{id}}',
    connectedAs: 'Active as bot {{bot}}',
    readyToReceive: 'Ready to receive & process messages',
    authRequired: 'Account authentication required',
    missingCredentials: 'Missing configuration credentials',
  },
  columns: { manager: 'Manager' },
  status: {
    running: 'Running',
    stopped: 'Stopped',
    checking: 'Checking',
    degraded: 'Degraded',
    starting: 'Starting',
    registered: 'Configured',
    failed: 'Failed',
  },
  actions: {
    reauthShort: 'Re-auth',
    reauthQr: 'Scan QR Code',
    openCredentials: 'Open credentials',
    openAdvanced: 'Open advanced',
    inspect: 'Inspect issue',
    reconnect: 'Reconnect',
    details: 'Details',
  },
  list: { failureStreak: '{{count}} failures in a row', unassigned: 'No manager' },
  failureKind: { auth: 'Auth', config: 'Config', network: 'Network', unknown: 'Attention' },
  fallback: {
    authRequiredSummary: 'Authentication required',
    authRequiredDetail: 'Channel instance is enabled but requires sign-in before it can connect.',
    authRequiredHeadline: 'Reconnect the channel session',
    authRequiredHint: 'Authenticate this channel again to restore the current session.',
    missingCredentialsSummary: 'Missing credentials',
    missingCredentialsDetail: 'Channel instance is enabled but required credentials are incomplete.',
    missingCredentialsHeadline: 'Complete required credentials',
    missingCredentialsHint: 'Open credentials and fill the missing or invalid values for this channel.',
  },
  delete: { confirmLabel: 'Delete' },
  detail: { checkedRelative: 'Checked {{value}}' },
  toast: {
    created: 'Channel created',
    createdDesc: '{{name}} has been added',
    updated: 'Channel updated',
    deleted: 'Channel deleted',
    failedCreate: 'Failed to create channel',
    failedCreateDesc: 'Please check your connection settings and try again.',
    failedUpdate: 'Failed to update channel',
    failedUpdateDesc: 'Please check your channel details and try again.',
    failedDelete: 'Failed to delete channel',
    failedDeleteDesc: 'Unable to delete channel right now. Please try again later.',
    restartRequested: 'Reconnect requested',
    failedRestart: 'Failed to reconnect channel',
    failedRestartDesc: 'Unable to reconnect channel. Please check network status and try again.',
  },
  platformPicker: { names: { api_chat: 'API Chat' } },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    channels: typeof texts
  }
}
