import { hookPath, ROUTES } from '../../app/renderer/foundation/routes'
import { cliCredentials } from '../../backend/areas/cli-credentials'
import { hooks } from '../../backend/areas/hooks'
import { memory } from '../../backend/areas/memory'
import { skills } from '../../backend/areas/skills'
import { speech } from '../../backend/areas/speech'
import type { LocalBackend } from '../../backend/server'
import { type Form, fill, press } from './form'

const credential = (backend: LocalBackend) => backend.stateOf(cliCredentials).credentials[0]

export const resourceForms: Record<string, Form> = {
  skill: {
    at: ROUTES.SKILLS,
    open: [/^Custom/, 'Edit'],
    field: 'Name',
    begins: 'Name',
    sends: 'PUT /v1/skills/:id',
    stored: {
      record: (backend) => backend.stateOf(skills).skills[0],
      holds: 'name',
      colleague: {
        theirs: { visibility: 'private', tags: ['service', 'refunds'] },
        type: (page) => fill(page, 'Description', 'When money goes back'),
        mine: { description: 'When money goes back' },
      },
    },
  },
  'new hook': {
    at: ROUTES.HOOKS,
    open: ['Create hook'],
    field: 'Name',
    begins: 'Name',
    sends: 'hooks.create',
    async creates(page) {
      await press(page, 'prompt')
      await fill(page, 'Prompt Template', 'Is this refund fair?')
      await press(page, /^Advanced filters/)
      await fill(page, 'Condition (CEL)', 'true')
    },
  },
  'new hook that asks a model': {
    at: ROUTES.HOOKS,
    open: ['Create hook', 'prompt'],
    field: 'Prompt Template',
    numbers: 3,
  },
  'hook in the list': { at: ROUTES.HOOKS, open: ['Edit'], field: 'Name', begins: 'Name' },
  hook: {
    at: hookPath('hook-orders-log'),
    open: ['Edit'],
    field: 'Name',
    sends: 'hooks.update',
    stored: {
      record: (backend) => backend.stateOf(hooks).hooks.find(({ id }) => id === 'hook-orders-log'),
      holds: 'name',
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
    at: ROUTES.HOOKS,
    open: ['Test'],
    field: 'Raw user message',
    begins: 'Tool name',
    isQuestion: true,
  },
  'new CLI credential': {
    at: ROUTES.CLI_CREDENTIALS,
    open: ['Add Credential'],
    field: 'Tips',
    begins: 'Preset',
  },
  'CLI credential': {
    at: ROUTES.CLI_CREDENTIALS,
    open: ['Edit'],
    field: 'Tips',
    begins: 'Variable name',
    numbers: 1,
    save: 'Update',
    sends: 'PUT /v1/cli-credentials/:id',
    stored: {
      record: credential,
      holds: 'tips',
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
    at: ROUTES.CLI_CREDENTIALS,
    open: [/^AI Assistant Grants/],
    field: 'Override tips',
    numbers: 1,
    save: 'Grant',
  },
  'grant of a CLI credential': {
    at: ROUTES.CLI_CREDENTIALS,
    open: [/^AI Assistant Grants/, (page) => page.getByRole('listitem').filter({ hasText: 'Order Desk' })],
    field: 'Override tips',
    save: 'Update',
    sends: 'PUT /v1/cli-credentials/:id/agent-grants/:grantId',
    stored: {
      record: (backend) => credential(backend)?.grants[0],
      holds: 'tips',
      colleague: {
        theirs: { enabled: false, timeout_seconds: 10, deny_args: ['--all'] },
        type: (page) => fill(page, 'Override tips', 'One at a time'),
        mine: { tips: 'One at a time' },
      },
    },
  },
  'variables of a person': {
    at: ROUTES.CLI_CREDENTIALS,
    open: ['User Credentials', 'Edit'],
    field: 'Variable value',
    sends: 'PUT /v1/cli-credentials/:id/user-credentials/:userId',
    stored: {
      record: (backend) => credential(backend)?.users.get('user-operator'),
      holds: 'STOCK_TOKEN',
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
    at: ROUTES.TTS,
    field: 'API Base URL',
    numbers: 3,
    save: 'Save Changes',
    sends: 'POST /v1/tts/config',
    stored: {
      record: (backend) => backend.stateOf(speech).config,
      holds: 'gemini.api_base',
      colleague: {
        theirs: { auto: 'always', gemini: { api_key: 'a newer key', voice: 'stone' } },
        type: (page) => fill(page, 'API Base URL', 'https://speech.example'),
        mine: { gemini: { api_base: 'https://speech.example' } },
      },
    },
  },
  'text to speak': { at: ROUTES.TTS, field: 'Text to synthesize' },
  'new memory': {
    at: ROUTES.MEMORY,
    open: [/^AI Assistant/, 'Order Desk', 'Create'],
    field: 'Content',
  },
  memory: {
    at: ROUTES.MEMORY,
    open: [/rules\/delivery.md/],
    field: 'Content',
    save: /^Save/,
    sends: 'PUT /v1/agents/:id/memory/documents/*path',
    stored: {
      record: (backend) => backend.stateOf(memory).documents.find(({ path }) => path === 'rules/delivery.md'),
      holds: 'content',
    },
  },
  'search in memories': {
    at: ROUTES.MEMORY,
    open: [/^AI Assistant/, 'Order Desk', 'Search'],
    field: 'Enter search query...',
    isQuestion: true,
  },
}
