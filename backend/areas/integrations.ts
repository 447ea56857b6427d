import type { AppToolkitConnection } from '@/channels/integrations/app-toolkit'
import { allow, type Call, defineArea, notFound, RequestError } from '../area'

interface IntegrationsState {
  /** By user id. */
  byUser: Map<string, AppToolkitConnection[]>
}

type IntegrationsCall = Call<IntegrationsState>

/** The simulated time until a user has signed in to an app, in milliseconds. */
const SIGN_IN_MS = 5000

/** The apps that assistants may use on behalf of a user. */
export const integrations = defineArea<IntegrationsState>({
  name: 'integrations',
  seed: () => ({ byUser: new Map() }),
  routes: {
    'GET /v1/integrations/composio/connections': (call) => ({ toolkits: toolkitsOf(call) }),
    'POST /v1/integrations/composio/connections/:toolkit/connect': allow('viewer', (call) => {
      const toolkit = toolkitOf(call)
      toolkit.status = 'pending'
      setTimeout(() => {
        if (toolkit.status !== 'pending') return
        Object.assign(toolkit, { status: 'active', connected: true, external_account_email: call.user.email })
      }, SIGN_IN_MS).unref()
      return { auth_url: new URL('/v1/integrations/composio/callback', call.request.url).href }
    }),
    'GET /v1/integrations/composio/connections/:toolkit/status': (call) => {
      const { toolkit, status, connected } = toolkitOf(call)
      if (toolkit === 'notion') throw new RequestError('INTERNAL', 'The service does not answer for this app')
      return { status, connected }
    },
    'DELETE /v1/integrations/composio/connections/:toolkit': allow('viewer', (call) => {
      const { toolkit } = toolkitOf(call)
      const all = toolkitsOf(call)
      call.state.byUser.set(
        call.user.id,
        all.map((one) => (one.toolkit === toolkit ? disconnected(one) : one)),
      )
    }),
    'GET /v1/integrations/composio/callback': allow(
      'anyone',
      () => new Response('You are signed in and can close this window.'),
    ),
  },
})

function toolkitOf(call: IntegrationsCall): AppToolkitConnection {
  const found = toolkitsOf(call).find(({ toolkit }) => toolkit === call.path.toolkit)
  if (!found) throw notFound('App')
  return found
}

function toolkitsOf({ state, user, workspace }: IntegrationsCall): AppToolkitConnection[] {
  const samples = sampleToolkits()
  const known = state.byUser.get(user.id) ?? (workspace.slug === 'lotus-coffee' ? samples : samples.map(disconnected))
  state.byUser.set(user.id, known)
  return known
}

function disconnected({ toolkit, name }: AppToolkitConnection): AppToolkitConnection {
  return { toolkit, name, status: 'disconnected', connected: false }
}

function sampleToolkits(): AppToolkitConnection[] {
  const mailbox = { status: 'active', connected: true, external_account_email: 'care@lotuscoffee.example' }
  return [
    { toolkit: 'gmail', name: 'Gmail', ...mailbox },
    { toolkit: 'googledrive', name: 'Google Drive', ...mailbox },
    { toolkit: 'googlecalendar', name: 'Google Calendar', status: '', connected: false },
    {
      toolkit: 'slack',
      name: 'Slack',
      status: 'connected',
      connected: true,
      account_display_name: 'Lotus Coffee – Operations',
    },
    { toolkit: 'notion', name: 'Notion', status: 'error', connected: false },
    { toolkit: 'canva', name: 'Canva', status: 'disconnected', connected: false },
    { toolkit: 'tiktok', name: 'TikTok', status: 'expired', connected: false },
  ]
}
