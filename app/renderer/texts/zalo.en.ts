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
    membersCount: '{{count}} members',
    none: 'No contacts found',
    noneMatch: 'No contacts match "{{search}}"',
    addManually: 'Add ID manually',
    idsHint: 'Zalo user IDs or group IDs',
    completeQrLogin: 'Complete QR login to load contacts',
    loadError: 'Could not load contacts. Please try again.',
  },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    zalo: typeof texts
  }
}
