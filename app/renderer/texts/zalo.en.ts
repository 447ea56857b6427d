/** Personal Zalo accounts: signing in, their contacts and friend requests. */
const texts = {
  qr: {
    title: 'Login with QR — {{name}}',
    imageAlt: 'Zalo QR Code',
    generating: 'Generating QR code...',
    scanHint: 'Scan with your Zalo app (expires in ~100s)',
    successful: 'Login successful! Channel starting...',
    failed: 'Could not sign in. Please generate a new QR code and try again.',
    startFailed: 'Failed to start QR session',
    loginFailed: 'QR login failed',
  },
  contacts: {
    allowedUsers: 'Allowed Users',
    load: 'Load Contacts',
    search: 'Search contacts...',
    friends: 'Friends',
    groups: 'Groups',
    membersCount_one: '{{count}} member',
    membersCount: '{{count}} members',
    none: 'No contacts found',
    noneMatch: 'No contacts match "{{search}}"',
    addManually: 'Add ID manually',
    idsHint: 'Zalo user IDs or group IDs',
    completeQrLogin: 'Complete QR login to load contacts',
    loadError: 'Could not load contacts. Please try again.',
  },
  accounts: {
    title: 'Manage Zalo',
    description: 'Manage multiple personal Zalo accounts and their contacts.',
    warning:
      'Personal Zalo integrations may be restricted by Zalo. A proxy does not guarantee protection from account restrictions; changing it requires reconnecting.',
    empty: 'No Zalo accounts yet. Add an account, then scan its QR code to sign in.',
    add: 'Add account',
    name: 'Account name',
    independent: 'This account can be managed without an AI assistant.',
    login: 'Sign in with QR',
    relogin: 'Sign in again',
    settings: 'Account settings',
    remove: 'Remove account',
    loginRequired: 'Not signed in to Zalo yet. Scan the QR code to connect this account.',
    reloginRequired: 'This Zalo session expired or was disconnected. Scan the QR code to sign in again.',
    reconnectRequired: 'Zalo connection was interrupted. Try reconnecting to restore the session.',
    assistant: 'Customer support AI assistant (optional)',
    noAssistant: 'Manage independently',
    careHint: 'Select an AI assistant to connect this account to customer support using the existing channel model.',
    proxy: 'New proxy address (optional)',
    proxyHint: 'Leave blank to keep the current proxy. Saved addresses and passwords are never shown again.',
    clearProxy: 'Remove the current proxy',
    save: 'Save changes',
  },
  social: {
    title: 'Find and connect',
    adminOnly: 'Only organization administrators or owners can manage friend requests.',
    connectFirst: 'Sign in and wait until this account is connected to find people or manage friendship requests.',
    phone: 'Phone number',
    find: 'Find person',
    notFound: 'No matching profile was found. Check the phone number and try again.',
    error: 'Could not complete this action. Check the account connection and try again.',
    message: 'Invitation message (optional)',
    send: 'Send friend request',
    sent: 'Friend request sent.',
    confirmSend: 'Send a friend request to {{name}}?',
    accept: 'Accept received invitation',
    acceptHint:
      'Only accept if this person has already sent you an invitation. This is not a list of pending invitations.',
    accepted: 'Invitation accepted.',
    confirmAccept: 'Accept the invitation from {{name}} if you have received one?',
  },
  requests: {
    title: 'Friend requests',
    description: 'View received and sent friend requests for this account.',
    show: 'View requests',
    hide: 'Hide',
    incoming: 'Received requests',
    outgoing: 'Sent requests',
    emptyIncoming: 'No received friend requests yet.',
    emptyOutgoing: 'No sent friend requests yet.',
    loadIncomingError: 'Could not load received friend requests. Please check the account connection and try again.',
    loadOutgoingError: 'Could not load sent friend requests. Please check the account connection and try again.',
    accept: 'Accept',
    confirmAccept: 'Accept friend request from {{name}}?',
    pending: 'Pending',
    unknownUser: 'Zalo user',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    zalo: typeof texts
  }
}
