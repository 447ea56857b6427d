import { allow, defineArea, Refusal } from '../area'

/** What the shell asks about the signed-in user. Sign-in itself is answered by the server, which owns the accounts. */
export const session = defineArea({
  name: 'session',
  seed: () => ({ accountComplete: true }),
  reads: {
    'account.status': ({ state }) => ({ complete: state.accountComplete }),
  },
  routes: {
    'GET /v1/contacts/resolve': () => ({ contacts: {} }),
    'POST /v1/user-auth/invitations/accept': allow('viewer', ({ params, workspace }) => {
      if (!params.token) throw new Refusal('INVALID_REQUEST', 'The invitation is not valid')
      return { tenant_id: workspace.id, tenant_slug: workspace.slug }
    }),
  },
})
