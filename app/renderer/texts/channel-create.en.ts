/** Connecting a new channel, from the choice of its platform to its first sign-in. */
const texts = {
  customerTitle: 'Connect Customer Channel',
  internalTitle: 'Connect Internal Channel',
  step1Title: '1. Pick Platform',
  step2Title: '2. Configure & Connect',
  backToPlatforms: 'Change Platform',
  create: 'Create',
  authenticate: 'Authenticate — {{label}}',
  configure: 'Configure — {{label}}',
  skip: 'Skip',
  picker: {
    customerSubtitle: 'Pick a social media or messaging channel for AI customer support and inbound messages.',
    internalSubtitle: 'Pick a platform for team collaboration, agent operations, or internal alerts.',
    popularTitle: 'Popular Platforms',
    recommended: 'Recommended',
    showMore: 'Show more platforms',
    showLess: 'Show less',
    descriptions: {
      api_chat: 'Bidirectional text messaging via API and HTTPS webhook (operator-only)',
      zalo_personal: 'Scan QR code to connect personal Zalo account to the system',
      facebook: 'Auto-reply to Fanpage Messenger messages & post comments',
      instagram: 'Auto-reply to Instagram Business Direct Messages (DM)',
      pancake: 'Sync multi-channel sales from Facebook, TikTok, Shopee',
      telegram: 'Interactive bot in team groups or direct 1-1 chat',
      discord: 'Bot integration for Discord servers and discussion channels',
      slack: 'Bot integration for Slack workspaces via Socket Mode',
      feishu: 'Bot integration for Feishu / Lark enterprise apps',
      zalo_oa: 'Support via official Zalo Official Account with webhooks',
      zalo_bot: 'Zalo Platform bot via polling or webhook',
    },
  },
  form: {
    teamSection: 'Assigned Team & Agent',
    platformSection: 'Platform Connection',
    advancedSettings: 'Advanced Settings (Policies, Limits & Privacy)',
    displayName: 'Channel Name',
    displayNameHint: 'Friendly name shown in channel lists and detail screens.',
    displayNamePlaceholder: 'Customer Fanpage / Telegram Bot',
    customSlug: 'Custom Identifier (Slug)',
    hideSlug: 'Hide Identifier',
    key: 'Slug',
    keyPlaceholder: 'sales-telegram-bot',
    keyHint:
      'Unique slug used as the chat channel identifier. It can be edited during creation, but becomes read-only after save.',
    agent: 'Agent',
    selectAgent: 'Select agent',
    agentHint: 'This agent will handle messages coming from the connected chat channel.',
    enabled: 'Enabled',
  },
  errors: {
    required: 'Required',
    slug: 'Only lowercase letters, numbers, and hyphens',
    requiredFields: 'Required: {{fields}}',
    zaloBotWebhookUrlRequired: 'Webhook mode requires a public HTTPS Webhook URL.',
  },
  verification: {
    verify: 'Verify Connection',
    verifying: 'Verifying...',
    successful: 'Connection Verified!',
    instagramSuccessful: 'Instagram Professional account verified',
    failed: 'Verification Failed',
    connectedToTenant: ' (Connected to: {{name}})',
  },
  scopes: {
    title: 'Required API Permissions',
    description:
      'Your Lark/Feishu app must have these scopes enabled in the Developer Console. Publish a new app version after adding permissions.',
    publishReminder:
      'After adding scopes, set Contact Range to "All members" and publish a new app version for changes to take effect.',
  },
  zaloPersonal: {
    createLabel: 'Create & Authenticate',
    formBanner: "After creating, you'll authenticate via QR code and configure allowed users.",
    signedIn: 'Login successful! Loading contacts...',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'channel-create': typeof texts
  }
}
