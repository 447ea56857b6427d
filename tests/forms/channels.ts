import { channelPath, ROUTES } from '../../app/renderer/foundation/routes'
import { channels } from '../../backend/areas/channels'
import { LOTUS_WEBSITE } from '../../backend/samples/channels'
import type { LocalBackend } from '../../backend/server'
import { type Form, fill, press } from './form'

const channel = (id: string) => (backend: LocalBackend) =>
  backend.stateOf(channels).channels.find(({ instance }) => instance.id === id)?.instance

const SAVES = 'PUT /v1/channels/instances/:id'
const CLUB = 'channel-lotus-club'

export const channelForms: Record<string, Form> = {
  'new channel': {
    at: ROUTES.CHANNELS,
    open: ['Add Internal Channel', /^Telegram Interactive/],
    field: 'Channel Name',
  },
  'new connection to customers': {
    at: ROUTES.CUSTOMER_CONNECTIONS,
    open: [/^Add/, /^API Chat/],
    field: 'Webhook URL (HTTPS)',
  },
  channel: {
    at: channelPath(CLUB),
    open: ['General'],
    field: 'Display Name',
    save: 'Save Changes',
    sends: SAVES,
    stored: { record: channel(CLUB), holds: 'display_name' },
  },
  'web chat': {
    at: channelPath(LOTUS_WEBSITE),
    field: 'Greeting',
    save: 'Save Changes',
    sends: SAVES,
    stored: {
      record: channel(LOTUS_WEBSITE),
      holds: 'config.greeting',
      colleague: {
        theirs: { enabled: false, agent_id: 'agent-orders', config: { primary_color: '#ff0000', allow_from: ['1'] } },
        type: (page) => fill(page, 'Greeting', 'Xin chào'),
        mine: { config: { greeting: 'Xin chào' } },
      },
    },
  },
  'channel of customers': {
    at: channelPath('channel-lotus-zalo-oa'),
    field: 'Display Name',
    numbers: 2,
    save: 'Save Changes',
    sends: SAVES,
    stored: { record: channel('channel-lotus-zalo-oa'), holds: 'display_name' },
  },
  'advanced settings of a channel': {
    at: channelPath(CLUB),
    open: ['Advanced'],
    field: 'HTTP Proxy',
    numbers: 4,
    save: 'Save Config',
    sends: SAVES,
    stored: {
      record: channel(CLUB),
      holds: 'config.proxy',
      colleague: {
        theirs: { config: { proxy: 'http://proxy', media_max_mb: 5 } },
        type: (page) => fill(page, 'Group History Limit', '30'),
        mine: { config: { history_limit: 30 } },
      },
    },
  },
  'advanced settings of a channel for alerts': {
    at: channelPath('channel-night-alerts'),
    open: ['Advanced'],
    field: 'API Server URL',
    begins: 'API Server URL',
  },
  'groups of a channel': {
    at: channelPath(CLUB),
    open: [/^Groups/],
    field: 'Chat ID (e.g. -100123456) or *',
    save: 'Save Groups',
    sends: SAVES,
    stored: {
      record: channel(CLUB),
      colleague: {
        theirs: { config: { groups: { '-100': { enabled: false } }, proxy: 'http://proxy' } },
        async type(page) {
          await fill(page, 'Chat ID (e.g. -100123456) or *', '-200')
          await press(page, 'Add Group')
        },
        mine: { config: { groups: { '-200': {} } } },
      },
    },
  },
  'credentials of a channel': {
    at: channelPath(CLUB),
    open: [/^Credentials/],
    field: 'Bot Token Saved',
    save: 'Update Credentials',
    sends: SAVES,
    isEmptied: true,
  },
  'credentials of an own system': {
    at: channelPath('channel-pos-tablets'),
    open: [/^Credentials/],
    field: 'Webhook Signing Secret Saved',
    save: 'Update Credentials',
    sends: SAVES,
    isEmptied: true,
  },
  'group of a new manager': { at: channelPath(CLUB), open: [/^Managers/], field: 'Group ID' },
  'manager of a group': {
    at: channelPath(CLUB),
    open: [/^Managers/, /-1001482236/],
    field: 'User ID',
    save: 'Add',
    sends: 'POST /v1/channels/instances/:id/writers',
    isEmptied: true,
  },
  'new Zalo account': {
    at: ROUTES.ZALO_ACCOUNTS,
    open: ['Add account'],
    field: 'Account name',
    begins: 'Account name',
  },
  'call of a Zalo account': { at: ROUTES.ZALO_ACCOUNTS, field: 'Phone number', isQuestion: true },
  'Zalo account': {
    at: ROUTES.ZALO_ACCOUNTS,
    open: ['Account settings'],
    field: 'New proxy address (optional)',
    begins: /^Customer support/,
    save: 'Save changes',
    sends: SAVES,
    stored: {
      record: channel('channel-zalo-hotline'),
      holds: 'credentials.proxy_url',
      colleague: {
        theirs: { agent_id: 'agent-orders', config: { allow_from: ['8801'] } },
        type: (page) => page.getByRole('switch').click(),
        mine: { config: { ai_auto_reply: false } },
      },
    },
  },
}
