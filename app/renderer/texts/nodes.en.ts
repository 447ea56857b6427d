const texts = {
  title: 'Device Connection Approvals',
  description: 'Manage connected devices and pending connection requests',
  emptyTitle: 'No devices',
  emptyDescription: 'No connected devices or pending connection requests.',
  pending: {
    title: 'Pending Requests ({{count}})',
    sender: 'Sender:',
    chat: 'Chat:',
    approve: 'Approve',
    deny: 'Deny',
  },
  paired: {
    title: 'Connected Devices ({{count}})',
    channel: 'Channel',
    senderId: 'Sender ID',
    connected: 'Connected',
    approvedBy: 'Approved By',
    actions: 'Actions',
    disconnect: 'Disconnect',
  },
  approve: {
    title: 'Approve Device Connection',
    description:
      'Approve connection request from {{channel}}:{{senderId}} (code: {{code}})? This device will be able to interact with AI assistants.',
    confirm: 'Approve',
  },
  deny: {
    title: 'Deny Connection',
    description: 'Deny connection request from {{channel}}:{{senderId}} (code: {{code}})? The request will be removed.',
    confirm: 'Deny',
  },
  revoke: {
    title: 'Disconnect Device',
    description: 'Disconnect {{channel}}:{{senderId}}? The device will need to connect again.',
    confirm: 'Disconnect',
  },
  toast: {
    failedApprove: 'Failed to approve the connection',
    failedDeny: 'Failed to deny the connection',
    failedRevoke: 'Failed to disconnect the device',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    nodes: typeof texts
  }
}
