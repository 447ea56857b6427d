import { allow, defineArea } from '../area'

interface SessionState {
  accountComplete: boolean
}

/** What the shell asks about the signed-in user. Sign-in itself is answered by the server, which owns the accounts. */
export const session = defineArea<SessionState>({
  name: 'session',
  seed: () => ({ accountComplete: true }),
  reads: {
    'account.status': allow('anyone', ({ state }) => ({ complete: state.accountComplete })),
  },
})
