const texts = {
  retry: 'Retry',
  save: 'Save',
  saving: 'Saving...',
  toast: { saved: 'Config saved', saveFailed: 'Failed to save config' },
  runtime: {
    conversationSummary: {
      title: 'Customer Conversation Summaries',
      description:
        'Tenant policy for automatic AI summaries of customer inbox conversations. A background worker summarizes new messages incrementally; the same engine powers the manual Summarize button and the agent tool.',
      enabledLabel: 'Enable auto summarization',
      enabledDescription:
        'When off, automatic runs, the manual Summarize button, and the agent summarize action are all disabled.',
      triggerLabel: 'Trigger mode',
      mode: {
        messageCount: {
          title: 'By new message count',
          description: 'Summarize a conversation once it accumulates enough new messages since the last summary.',
        },
        interval: {
          title: 'By idle time',
          description: 'Summarize a conversation after it has been quiet for the configured interval.',
        },
      },
      messageThreshold: {
        label: 'Message threshold',
        description: 'Number of pending messages (1–200) that triggers a summary in message count mode.',
      },
      intervalMinutes: {
        label: 'Idle interval (minutes)',
        description: 'Minutes of inactivity (5–10,080) before a conversation is summarized in interval mode.',
      },
      fullRefreshRounds: {
        label: 'Full refresh every N rounds',
        description:
          'Re-summarize from the full recent transcript every N incremental rounds to prevent drift (1–100).',
      },
      dailyBudget: {
        label: 'Daily budget',
        description: 'Maximum summaries per tenant per UTC day. 0 means unlimited.',
      },
      source: {
        tenantOverride: 'Currently using a tenant-specific summary policy.',
        productDefault: 'Currently using the product default summary policy for this tenant.',
      },
      loadFailed: 'Could not load conversation summary settings.',
      saved: 'Conversation summary settings saved.',
      saveFailed: 'Could not save conversation summary settings.',
      validationRange: '{{field}} must be an integer between {{min}} and {{max}}.',
    },
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    config: typeof texts
  }
}
