import { allow, defineArea, RequestError } from '../area'
import { channelOf, channels } from './channels'

interface SetupState {
  /** System settings by name. */
  configs: Record<string, string | undefined>
}

/** Endpoints for the channel forms: system settings, and the validation of credentials. */
export const channelSetup = defineArea<SetupState>({
  name: 'channel-setup',
  seed: () => ({
    configs: { PUBLIC_URL: 'https://gateway.tavelmir.example', TAVELMIR_FACEBOOK_VERIFY_TOKEN: 'shared-verify-2024' },
  }),
  routes: {
    'GET /v1/system-configs/:name': allow('admin', ({ state, path }) => ({
      value: state.configs[path.name ?? ''] ?? '',
    })),
    'GET /v1/channels/instances/:id/facebook-webhook': allow('admin', ({ stateOf, path }) => {
      const { credentials } = channelOf(stateOf(channels), path.id).instance
      return { verify_token: credentials?.verify_token ?? '', uses_legacy_token: !credentials?.verify_token }
    }),
    'POST /v1/channels/instances/validate/facebook': ({ params }) => {
      const error = validationErrorOf(params.page_access_token)
      return error ?? { success: true, page_name: `Lotus Coffee ${params.page_id}` }
    },
    'POST /v1/channels/instances/validate/instagram': ({ params }) => {
      const error = validationErrorOf(params.access_token)
      if (error) return error
      const username = `lotus.${params.app_id}`
      return { success: true, instagram_account_id: `ig-${params.app_id}`, username, account_type: 'BUSINESS' }
    },
  },
})

/** Simulates errors for the access tokens "bad" and "taken". */
function validationErrorOf(token: unknown) {
  if (!token) throw new RequestError('INVALID_REQUEST', 'An access token is needed')
  if (token === 'bad') return { success: false, error: 'The access token has expired' }
  if (token === 'taken') return { success: false, error: 'This page is connected already', tenant_name: 'River Books' }
  return undefined
}
