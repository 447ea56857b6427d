/** The apps that a user lets the assistants work with. */
const texts = {
  title: 'App Connections',
  description: 'Connect the toolkits allowed by your organization and manage your personal app connections.',
  googleWarnings: {
    multipleEmails:
      'Your Google toolkits are currently connected with multiple email addresses. Double-check before letting the assistant work across Google apps in the same organization.',
    reusedEmail: 'Email {{email}} is being reused across multiple Google toolkits: {{toolkits}}.',
  },
  empty: 'The organization has no API key configured or no toolkit enabled yet.',
  connectedAs: 'Connected as: {{account}}',
  status: {
    connected: 'Connected',
    disconnected: 'Not connected',
    pending: 'Pending',
    error: 'Error',
    unknown: 'Unknown status',
  },
  connect: 'Connect',
  reconnect: 'Reconnect',
  refresh: 'Refresh',
  refreshed: 'Connection status refreshed.',
  refreshFailed: 'Unable to refresh status',
  refreshFailedDesc: 'Failed to check verification status. Please try again later.',
  disconnect: 'Disconnect',
  disconnected: 'Disconnected this toolkit.',
  disconnectFailed: 'Unable to disconnect',
  disconnectFailedDesc: 'An error occurred while disconnecting. Please try again later.',
  signIn: {
    opened: 'Authorization flow opened',
    openedDesc: 'Finish the sign-in flow in the popup or newly opened tab.',
    startFailed: 'Unable to start the connection',
    startFailedDesc: 'Please try connecting again in a few moments.',
    completed: 'App connection completed.',
    failed: 'App connection failed',
    failedDesc: 'Return to the app and try again.',
    pendingUpdate: 'Received an authorization update from the popup',
    pendingUpdateDesc: 'The app is refreshing the connection status.',
    pendingTimeout: 'Connection status not confirmed yet',
    pendingTimeoutDesc: 'If you already finished sign-in, click Refresh after a short delay.',
    checkFailed: 'Unable to verify the connection status',
    checkFailedDesc: 'Please click Refresh to check the connection again.',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    integrations: typeof texts
  }
}
