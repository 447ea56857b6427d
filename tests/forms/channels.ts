import { channelPath, ROUTES } from '../../app/renderer/foundation/routes'
import { channels } from '../../backend/areas/channels'
import { LOTUS_WEBSITE } from '../../backend/samples/channels'
import type { LocalBackend } from '../../backend/server'
import { click, type FormEntry, fill } from './form'

const channel = (id: string) => (backend: LocalBackend) =>
  backend.stateOf(channels).channels.find(({ instance }) => instance.id === id)?.instance

const SAVES = 'PUT /v1/channels/instances/:id'
const CLUB = 'channel-lotus-club'

export const channelForms: Record<string, FormEntry> = {
  'new channel': {
    path: ROUTES.CHANNELS,
    open: ['Add Internal Channel', /^Telegram Interactive/],
    field: 'Channel Name',
  },
  'new customer channel': {
    path: ROUTES.CUSTOMER_CONNECTIONS,
    open: [/^Add/, /^API Chat/],
    field: 'Webhook URL (HTTPS)',
  },
  channel: {
    path: channelPath(CLUB),
    open: ['General'],
    field: 'Display Name',
    save: 'Save Changes',
    request: SAVES,
    stored: { record: channel(CLUB), value: 'display_name' },
  },
  'web chat': {
    path: channelPath(LOTUS_WEBSITE),
    field: 'Greeting',
    save: 'Save Changes',
    request: SAVES,
    stored: {
      record: channel(LOTUS_WEBSITE),
      value: 'config.greeting',
      colleague: {
        theirs: { enabled: false, agent_id: 'agent-orders', config: { primary_color: '#ff0000', allow_from: ['1'] } },
        type: (page) => fill(page, 'Greeting', 'Xin chào'),
        mine: { config: { greeting: 'Xin chào' } },
      },
    },
  },
  'customer channel': {
    path: channelPath('channel-lotus-zalo-oa'),
    field: 'Display Name',
    numberFieldCount: 2,
    save: 'Save Changes',
    request: SAVES,
    stored: { record: channel('channel-lotus-zalo-oa'), value: 'display_name' },
  },
  'advanced settings of a channel': {
    path: channelPath(CLUB),
    open: ['Advanced'],
    field: 'HTTP Proxy',
    numberFieldCount: 4,
    save: 'Save Config',
    request: SAVES,
    stored: {
      record: channel(CLUB),
      value: 'config.proxy',
      colleague: {
        theirs: { config: { proxy: 'http://proxy', media_max_mb: 5 } },
        type: (page) => fill(page, 'Group History Limit', '30'),
        mine: { config: { history_limit: 30 } },
      },
    },
  },
  'advanced settings of a channel for alerts': {
    path: channelPath('channel-night-alerts'),
    open: ['Advanced'],
    field: 'API Server URL',
    initialFocus: 'API Server URL',
  },
  'groups of a channel': {
    path: channelPath(CLUB),
    open: [/^Groups/],
    field: 'Chat ID (e.g. -100123456) or *',
    save: 'Save Groups',
    request: SAVES,
    stored: {
      record: channel(CLUB),
      colleague: {
        theirs: { config: { groups: { '-100': { enabled: false } }, proxy: 'http://proxy' } },
        async type(page) {
          await fill(page, 'Chat ID (e.g. -100123456) or *', '-200')
          await click(page, 'Add Group')
        },
        mine: { config: { groups: { '-200': {} } } },
      },
    },
  },
  'credentials of a channel': {
    path: channelPath(CLUB),
    open: [/^Credentials/],
    field: 'Bot Token Saved',
    save: 'Update Credentials',
    request: SAVES,
    isClearedBySave: true,
  },
  'credentials of an API channel': {
    path: channelPath('channel-pos-tablets'),
    open: [/^Credentials/],
    field: 'Webhook Signing Secret Saved',
    save: 'Update Credentials',
    request: SAVES,
    isClearedBySave: true,
  },
  'group of a new manager': { path: channelPath(CLUB), open: [/^Managers/], field: 'Group ID' },
  'manager of a group': {
    path: channelPath(CLUB),
    open: [/^Managers/, /-1001482236/],
    field: 'User ID',
    save: 'Add',
    request: 'POST /v1/channels/instances/:id/writers',
    isClearedBySave: true,
  },
  'new Zalo account': {
    path: ROUTES.ZALO_ACCOUNTS,
    open: ['Add account'],
    field: 'Account name',
    initialFocus: 'Account name',
  },
  'phone search of a Zalo account': { path: ROUTES.ZALO_ACCOUNTS, field: 'Phone number', hasNoLeaveWarning: true },
  'Zalo account': {
    path: ROUTES.ZALO_ACCOUNTS,
    open: ['Account settings'],
    field: 'New proxy address (optional)',
    initialFocus: /^Customer support/,
    save: 'Save changes',
    request: SAVES,
    stored: {
      record: channel('channel-zalo-hotline'),
      value: 'credentials.proxy_url',
      colleague: {
        theirs: { agent_id: 'agent-orders', config: { allow_from: ['8801'] } },
        type: (page) => page.getByRole('switch').click(),
        mine: { config: { ai_auto_reply: false } },
      },
    },
  },
}
