import { randomUUID } from 'node:crypto'
import type {
  CliAgentGrant,
  CliAgentGrantBody,
  CliCredential,
  CliCredentialBody,
} from '@/resources/cli-credentials/cli-credential'
import { allow, byId, type Call, defineArea, notFound, RequestError } from '../area'

type Env = Record<string, string>

interface StoredCredential extends Omit<CliCredential, 'env_keys'> {
  env: Env
  grants: CliAgentGrant[]
  /** By user id. */
  users: Map<string, Env>
}

/** Command-line programs that agents may run. The values of their environment variables are never returned. */
export const cliCredentials = defineArea<{ credentials: StoredCredential[] }>({
  name: 'cli-credentials',
  seed: ({ slug }) => ({ credentials: slug === 'lotus-coffee' ? sampleCredentials() : [] }),
  routes: {
    'GET /v1/cli-credentials': allow('admin', ({ state }) => ({ items: state.credentials.map(toListItem) })),
    'POST /v1/cli-credentials': allow('admin', ({ state, params }) => {
      const { env = {}, preset, ...fields } = params as CliCredentialBody
      if (state.credentials.some(({ binary_name }) => binary_name === fields.binary_name))
        throw new RequestError('ALREADY_EXISTS', `There are credentials for "${fields.binary_name}" already`)
      const credential = { ...fields, id: randomUUID(), env, grants: [], users: new Map() }
      state.credentials.push(credential)
      return toResponse(credential)
    }),
    'GET /v1/cli-credentials/presets': allow('admin', () => ({ presets: PRESETS })),
    'POST /v1/cli-credentials/check-binary': allow('admin', ({ params }) => {
      const known = ['gh', 'psql', 'git'].includes(params.binary_name)
      return known
        ? { found: true, path: `/usr/bin/${params.binary_name}` }
        : { found: false, error: `"${params.binary_name}" is not installed on the server` }
    }),
    'GET /v1/cli-credentials/:id': allow('admin', (call) => toResponse(findCredential(call))),
    'PUT /v1/cli-credentials/:id': allow('admin', (call) => {
      const { env, preset, ...fields } = call.params as CliCredentialBody
      const credential = findCredential(call)
      Object.assign(credential, fields, env && { env: mergeEnv(credential.env, env) })
    }),
    'DELETE /v1/cli-credentials/:id': allow('admin', (call) => {
      const credential = findCredential(call)
      call.state.credentials = call.state.credentials.filter((one) => one !== credential)
    }),
    'GET /v1/cli-credentials/:id/agent-grants': allow('admin', (call) => ({ grants: findCredential(call).grants })),
    'POST /v1/cli-credentials/:id/agent-grants': allow('admin', (call) => {
      const { grants } = findCredential(call)
      const body = call.params as CliAgentGrantBody
      if (grants.some(({ agent_id }) => agent_id === body.agent_id))
        throw new RequestError('ALREADY_EXISTS', 'This AI assistant holds a grant already')
      const grant = { ...body, id: randomUUID() }
      grants.push(grant)
      return grant
    }),
    'PUT /v1/cli-credentials/:id/agent-grants/:grantId': allow('admin', (call) => {
      const grant = byId(findCredential(call).grants, call.path.grantId, 'Grant')
      Object.assign(grant, call.params)
    }),
    'DELETE /v1/cli-credentials/:id/agent-grants/:grantId': allow('admin', (call) => {
      const credential = findCredential(call)
      credential.grants = credential.grants.filter(({ id }) => id !== call.path.grantId)
    }),
    'GET /v1/cli-credentials/:id/user-credentials': allow('admin', (call) => ({
      user_credentials: [...findCredential(call).users].map(([user_id, env]) => ({
        id: user_id,
        user_id,
        has_env: Object.keys(env).length > 0,
        env_keys: Object.keys(env),
      })),
    })),
    'GET /v1/cli-credentials/:id/user-credentials/:userId': allow('admin', (call) => {
      const env = findCredential(call).users.get(call.path.userId ?? '')
      if (!env) throw notFound('User credentials')
      return { env: Object.fromEntries(Object.keys(env).map((name) => [name, ''])) }
    }),
    'PUT /v1/cli-credentials/:id/user-credentials/:userId': allow('admin', (call) => {
      const { users } = findCredential(call)
      const user = call.path.userId ?? ''
      users.set(user, mergeEnv(users.get(user) ?? {}, call.params.env ?? {}))
    }),
    'DELETE /v1/cli-credentials/:id/user-credentials/:userId': allow('admin', (call) => {
      findCredential(call).users.delete(call.path.userId ?? '')
    }),
  },
})

function findCredential({ state, path }: Call<{ credentials: StoredCredential[] }>): StoredCredential {
  return byId(state.credentials, path.id, 'CLI credential')
}

function toResponse({ env, grants, users, ...credential }: StoredCredential): Partial<CliCredential> {
  return { ...credential, env_keys: Object.keys(env) }
}

/** One sample entry lacks all empty and false fields, and `env_keys`, like those of older servers. */
function toListItem(stored: StoredCredential): Partial<CliCredential> {
  const { env_keys, ...credential } = toResponse(stored)
  if (credential.id !== 'cli-psql') return { ...credential, env_keys }
  return Object.fromEntries(Object.entries(credential).filter(([, value]) => value))
}

/** Returns the variables that were sent. An empty value keeps the stored one. */
function mergeEnv(stored: Env, sent: Env): Env {
  return Object.fromEntries(Object.entries(sent).map(([name, value]) => [name, value || (stored[name] ?? '')]))
}

const PRESETS = {
  gh: {
    binary_name: 'gh',
    description: 'Issues, pull requests and releases of your repositories',
    deny_args: ['auth', 'secret'],
    deny_verbose: ['--verbose'],
    timeout: 60,
    tips: 'Use --json to read lists.',
    env_vars: [
      { name: 'GH_TOKEN', desc: 'A personal access token', optional: false },
      { name: 'GH_HOST', desc: 'For a server of your own', optional: true },
    ],
  },
  git: { binary_name: 'git', description: 'Reads repositories', timeout: 30, env_vars: [] },
  retired: null,
}

function sampleCredentials(): StoredCredential[] {
  const shared = { deny_args: ['--force'], deny_verbose: [], timeout_seconds: 30, enabled: true }
  const grant = { deny_args: null, deny_verbose: null, timeout_seconds: null, tips: null, enabled: true }
  return [
    {
      ...shared,
      id: 'cli-stock',
      binary_name: 'stockctl',
      binary_path: '/opt/stock/bin/stockctl',
      description: 'Reads and books stock of the warehouse',
      tips: 'Ask for one product at a time.',
      is_global: false,
      env: { STOCK_TOKEN: 'secret', STOCK_REGION: 'vn-1' },
      grants: [
        { ...grant, id: 'grant-1', agent_id: 'agent-orders', timeout_seconds: 90 },
        { ...grant, id: 'grant-2', agent_id: 'agent-that-is-gone' },
      ],
      users: new Map([['user-operator', { STOCK_TOKEN: 'secret of Oscar', REGION: 'vn-2' }]]),
    },
    {
      ...shared,
      id: 'cli-psql',
      binary_name: 'psql',
      description: '',
      tips: '',
      is_global: true,
      env: { PGPASSWORD: 'secret' },
      grants: [],
      users: new Map(),
    },
  ]
}
