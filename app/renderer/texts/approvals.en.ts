const texts = {
  title: 'Approvals',
  description: 'Review and approve sensitive execution requests from AI assistants.',
  pendingCount: '{{count}} pending',
  request: '{{agentId}} asks to run: {{command}}',
  emptyTitle: 'No pending approvals',
  emptyDescription: 'All execution requests have been resolved. New requests will appear here in real-time.',
  allowOnce: {
    title: 'Allow Once',
    description: 'Allow execution of "{{command}}" from AI assistant "{{agentId}}"?',
    confirm: 'Allow Once',
  },
  allowAlways: {
    title: 'Allow Always',
    description:
      'Permanently allow "{{command}}" for AI assistant "{{agentId}}"? This command will be auto-approved in the future.',
    confirm: 'Allow Always',
  },
  deny: {
    title: 'Deny Execution',
    description: 'Deny execution request "{{command}}" from AI assistant "{{agentId}}"?',
    confirm: 'Deny',
  },
  toast: {
    approved: 'Approved',
    actionApproved: 'Action approved',
    alwaysAllowed: 'Action always allowed',
    denied: 'Denied',
    actionDenied: 'Action denied',
    failedApprove: 'Failed to approve',
    failedDeny: 'Failed to deny',
    unknownError: 'Unknown error',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    approvals: typeof texts
  }
}
