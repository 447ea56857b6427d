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
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    zalo: typeof texts
  }
}
