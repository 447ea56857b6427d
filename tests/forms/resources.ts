import { hookPath, ROUTES } from '../../app/renderer/foundation/routes'
import { cliCredentials } from '../../backend/areas/cli-credentials'
import { hooks } from '../../backend/areas/hooks'
import { memory } from '../../backend/areas/memory'
import { skills } from '../../backend/areas/skills'
import { speech } from '../../backend/areas/speech'
import type { LocalBackend } from '../../backend/server'
import { click, type FormEntry, fill } from './form'

const credential = (backend: LocalBackend) => backend.stateOf(cliCredentials).credentials[0]

export const resourceForms: Record<string, FormEntry> = {
  skill: {
    path: ROUTES.SKILLS,
    open: [/^Custom/, 'Edit'],
    field: 'Name',
    initialFocus: 'Name',
    request: 'PUT /v1/skills/:id',
    stored: {
      record: (backend) => backend.stateOf(skills).skills[0],
      value: 'name',
      colleague: {
        theirs: { visibility: 'private', tags: ['service', 'refunds'] },
        type: (page) => fill(page, 'Description', 'When money goes back'),
        mine: { description: 'When money goes back' },
      },
    },
  },
  'new hook': {
    path: ROUTES.HOOKS,
    open: ['Create hook'],
    field: 'Name',
    initialFocus: 'Name',
    request: 'hooks.create',
    async fillRequired(page) {
      await click(page, 'prompt')
      await fill(page, 'Prompt Template', 'Is this refund fair?')
      await click(page, /^Advanced filters/)
      await fill(page, 'Condition (CEL)', 'true')
    },
  },
  'new hook that asks a model': {
    path: ROUTES.HOOKS,
    open: ['Create hook', 'prompt'],
    field: 'Prompt Template',
    numberFieldCount: 3,
  },
  'hook in the list': { path: ROUTES.HOOKS, open: ['Edit'], field: 'Name', initialFocus: 'Name' },
  hook: {
    path: hookPath('hook-orders-log'),
    open: ['Edit'],
    field: 'Name',
    request: 'hooks.update',
    stored: {
      record: (backend) => backend.stateOf(hooks).hooks.find(({ id }) => id === 'hook-orders-log'),
      value: 'name',
      colleague: {
        theirs: {
          enabled: false,
          agent_ids: ['agent-care'],
          config: { url: 'https://till.example', headers: { a: '1' } },
        },
        type: (page) => fill(page, 'Body Template', '{}'),
        mine: { config: { body_template: '{}' } },
      },
    },
  },
  'test of a hook': {
    path: ROUTES.HOOKS,
    open: ['Test'],
    field: 'Raw user message',
    initialFocus: 'Tool name',
    hasNoLeaveWarning: true,
  },
  'new CLI credential': {
    path: ROUTES.CLI_CREDENTIALS,
    open: ['Add Credential'],
    field: 'Tips',
    initialFocus: 'Preset',
  },
  'CLI credential': {
    path: ROUTES.CLI_CREDENTIALS,
    open: ['Edit'],
    field: 'Tips',
    initialFocus: 'Variable name',
    numberFieldCount: 1,
    save: 'Update',
    request: 'PUT /v1/cli-credentials/:id',
    stored: {
      record: credential,
      value: 'tips',
      rows: {
        add: (page) => fill(page, 'Variable value', 'new'),
        write: (page, number) => fill(page, 'Variable name', `TOKEN_${number}`),
        list: (backend) => Object.keys(credential(backend)?.env ?? {}),
      },
      colleague: {
        theirs: {
          enabled: false,
          deny_args: ['--force', '--all'],
          env: { STOCK_TOKEN: 'secret', STOCK_REGION: 'vn-2', SHOP: 'hcm' },
        },
        async type(page) {
          await fill(page, 'Variable value', 'mine')
          await fill(page, 'Deny Args (comma-separated)', '--force, --admin')
        },
        both: {
          deny_args: ['--force', '--all', '--admin'],
          env: { STOCK_TOKEN: 'mine', STOCK_REGION: 'vn-2', SHOP: 'hcm' },
        },
      },
    },
  },
  'new grant of a CLI credential': {
    path: ROUTES.CLI_CREDENTIALS,
    open: [/^AI Assistant Grants/],
    field: 'Override tips',
    numberFieldCount: 1,
    save: 'Grant',
  },
  'grant of a CLI credential': {
    path: ROUTES.CLI_CREDENTIALS,
    open: [/^AI Assistant Grants/, (page) => page.getByRole('listitem').filter({ hasText: 'Order Desk' })],
    field: 'Override tips',
    save: 'Update',
    request: 'PUT /v1/cli-credentials/:id/agent-grants/:grantId',
    stored: {
      record: (backend) => credential(backend)?.grants[0],
      value: 'tips',
      colleague: {
        theirs: { enabled: false, timeout_seconds: 10, deny_args: ['--all'] },
        type: (page) => fill(page, 'Override tips', 'One at a time'),
        mine: { tips: 'One at a time' },
      },
    },
  },
  'variables of a user': {
    path: ROUTES.CLI_CREDENTIALS,
    open: ['User Credentials', 'Edit'],
    field: 'Variable value',
    request: 'PUT /v1/cli-credentials/:id/user-credentials/:userId',
    stored: {
      record: (backend) => credential(backend)?.users.get('user-operator'),
      value: 'STOCK_TOKEN',
      rows: {
        add: (page) => fill(page, 'Variable value', 'new'),
        write: (page, number) => fill(page, 'Variable name', `TOKEN_${number}`),
        list: (backend) => Object.keys(credential(backend)?.users.get('user-operator') ?? {}),
      },
      colleague: {
        theirs: { SHOP: 'hcm', REGION: 'vn-5' },
        type: (page) => fill(page, 'Variable value', 'mine'),
        mine: { STOCK_TOKEN: 'mine' },
      },
    },
  },
  speech: {
    path: ROUTES.TTS,
    field: 'API Base URL',
    numberFieldCount: 3,
    save: 'Save Changes',
    request: 'POST /v1/tts/config',
    stored: {
      record: (backend) => backend.stateOf(speech).config,
      value: 'gemini.api_base',
      colleague: {
        theirs: { auto: 'always', gemini: { api_key: 'a newer key', voice: 'stone' } },
        type: (page) => fill(page, 'API Base URL', 'https://speech.example'),
        mine: { gemini: { api_base: 'https://speech.example' } },
      },
    },
  },
  'text to speak': { path: ROUTES.TTS, field: 'Text to synthesize' },
  'new memory': {
    path: ROUTES.MEMORY,
    open: [/^AI Assistant/, 'Order Desk', 'Create'],
    field: 'Content',
  },
  memory: {
    path: ROUTES.MEMORY,
    open: [/rules\/delivery.md/],
    field: 'Content',
    save: /^Save/,
    request: 'PUT /v1/agents/:id/memory/documents/*path',
    stored: {
      record: (backend) => backend.stateOf(memory).documents.find(({ path }) => path === 'rules/delivery.md'),
      value: 'content',
    },
  },
  'search in memories': {
    path: ROUTES.MEMORY,
    open: [/^AI Assistant/, 'Order Desk', 'Search'],
    field: 'Enter search query...',
    hasNoLeaveWarning: true,
  },
}
