/** Setup steps on the platforms' own websites, and the requirements of a working connection. */
const texts = {
  facebook: {
    webhookTitle: 'Facebook webhook setup',
    webhookHint: "Copy this callback URL and Verify Token into your Meta App's Webhook settings to verify.",
    preCreateTitle: 'Meta Webhook Setup',
    preCreateNotice:
      'The channel must be created and enabled before configuring on Meta App. After creating, you will be taken to the channel settings to retrieve the saved Webhook URL and Verify Token.',
    disabledWarning:
      'This channel is currently disabled. Meta can only verify webhooks when the channel is enabled and running. Please enable the channel before configuring or verifying on Meta App.',
    webhookUrlLabel: 'Webhook callback URL',
    verifyTokenLabel: 'Verify Token',
    webhookFields: 'Required subscription fields',
    legacyNoticeTitle: 'Channel is using legacy shared Verify Token',
    legacyNoticeDesc:
      "This channel previously used the system's shared webhook token. The token is hidden for security. Existing webhook configuration on Meta App continues to work.",
    setCustomTokenBtn: 'Set dedicated Verify Token',
    customTokenInputLabel: 'Enter new dedicated Verify Token:',
    customTokenPlaceholder: 'Enter token or click Generate',
    generateTokenBtn: 'Generate random token',
    generate: 'Generate',
    applyToken: 'Apply',
    customTokenWarning: 'Note: After saving, you must update this new Verify Token in your Meta App Webhook settings.',
    unsavedTokenNotice: 'New token (unsaved)',
    changeTokenBtn: 'Change token',
    discardChange: 'Discard change',
  },
  instagram: {
    webhookTitle: 'Instagram webhook setup',
    webhookHint:
      "Copy this callback URL and Verify Token into your Meta App's Instagram webhook settings, then subscribe to the listed messaging fields.",
    webhookUrlLabel: 'Webhook callback URL',
    verifyTokenLabel: 'Verify Token',
    webhookFields: 'Webhook fields',
  },
  pancake: {
    webhookTitle: 'Pancake webhook setup (pancake.app)',
    webhookHint: "Paste the webhook URL into the page's webhook settings on the Pancake dashboard.",
    webhookUrlLabel: 'Webhook URL',
  },
  zaloBot: {
    title: 'Zalo Bot webhook setup',
    description:
      'Use this URL when connection_mode = webhook. For local/dev, polling works without any public endpoint.',
    urlLabel: 'Webhook URL',
    copyTitle: 'Copy webhook URL',
    defaultCallbackPath: 'Default callback path',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'channel-setup': typeof texts
  }
}
