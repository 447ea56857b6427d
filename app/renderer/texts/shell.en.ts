const texts = {
  signIn: {
    title: 'Sign in to {{brand}}',
    email: 'E-mail address',
    password: 'Password',
    showPassword: 'Show password',
    hidePassword: 'Hide password',
    submit: 'Sign in',
    submitting: 'Signing in…',
    refused: 'E-mail address or password is wrong. Check both and try again.',
    invited: 'You have an invitation. Sign in to accept it.',
    expired:
      'You have been signed out: your session has expired, or your password was changed. Sign in again to go on where you were.',
    revoked: 'You no longer have access to the workspace that was open here.',
  },
  workspaces: {
    title: 'Choose a workspace',
    description: 'You can switch at any time from the account menu.',
    none: 'No workspace yet',
    noneDescription:
      'Your account is not a member of any workspace. Ask an administrator to invite you, then check again.',
  },
  connection: {
    connecting: 'Connecting…',
    reconnecting: 'Connection lost. Reconnecting…',
    unreachable: 'Server Unreachable',
    unreachableDescription:
      'The server does not answer. What you have typed is kept. Check your network, then try again.',
    refused: 'The server refused the connection',
    otherWorkspace: 'Choose another workspace',
  },
  pairing: {
    title: 'Waiting for approval',
    description: 'An administrator must approve this device before you can go on. Give them this code:',
    hint: 'This page continues by itself after the approval.',
  },
  account: {
    title: 'Your account is not complete',
    description:
      'Some details of your account are still missing. Complete them with your administrator, then check again.',
  },
  invite: {
    title: 'Join the workspace',
    description: 'You have been invited to work in a workspace of {{brand}}.',
    accept: 'Accept invitation',
    accepting: 'Accepting…',
    failed: 'The invitation could not be accepted',
    noToken: 'This link is not complete. Open the link from your invitation e-mail again.',
    otherAccount: 'Use another account',
    skip: 'Not now',
  },
  checkAgain: 'Check again',
  signOut: 'Sign out',

  roleLowered: {
    title: 'Your role in this workspace was changed',
    message: 'You are now: {{role}}. What only others may do is no longer shown.',
  },
  frame: {
    skip: 'Skip to content',
    mainNavigation: 'Main navigation',
    quickNavigation: 'Quick navigation',
    collapseSidebar: 'Collapse sidebar',
    expandSidebar: 'Expand sidebar',
    menu: 'Menu',
    unread_one: '{{count}} unread conversation',
    unread_other: '{{count}} unread conversations',
    pairing_one: '{{count}} device waiting',
    pairing_other: '{{count}} devices waiting',
    balance: 'Balance',
    balanceHint: 'What is left, less what running AI calls hold',
  },
  menu: {
    open: 'Account menu',
    planLoading: 'Loading plan…',
    planFailed: 'Plan could not be loaded',
    noPlan: 'No plan',
    topUp: 'Top up',
    apiKeys: 'API keys',
    theme: 'Theme',
    light: 'Light',
    dark: 'Dark',
    system: 'System',
    language: 'Language',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    shell: typeof texts
  }
}
