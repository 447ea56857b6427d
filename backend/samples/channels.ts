import type { ChannelInstance, ChannelRuntimeStatus } from '@/channels/channel-instance'
import type { ChannelType } from '@/channels/channel-types'

/** A channel and the state of its connection. */
export interface SampleChannel {
  instance: ChannelInstance
  /** The error of the connection. A channel without an error is healthy. */
  failedStatus?: ChannelRuntimeStatus
  /** The status text of a healthy connection. */
  summary?: string
}

/** The channel id in the embed code of the sample shop. */
export const LOTUS_WEBSITE = '5b0e7c1a-93d4-4f52-8a6e-2c41d7f0b9e3'
const RIVER_WEBSITE = 'c27f4d90-1e68-4b3a-b5d1-7a92e06c38f4'

const MINUTE = 60_000
const ago = (minutes: number) => new Date(Date.now() - minutes * MINUTE).toISOString()

function channel(
  type: ChannelType,
  name: string,
  displayName: string,
  agentId: string,
  more: Partial<ChannelInstance> = {},
): ChannelInstance {
  return {
    id: `channel-${name}`,
    name,
    display_name: displayName,
    channel_type: type,
    purpose: 'customer',
    agent_id: agentId,
    enabled: true,
    is_default: false,
    has_credentials: true,
    credentials: {},
    config: {},
    ...more,
  }
}

/** The towns of the shops. Each shop has a page of its own. */
const SHOPS = ['Hội An', 'Huế', 'Nha Trang', 'Cần Thơ', 'Hải Phòng', 'Vũng Tàu', 'Quy Nhơn', 'Buôn Ma Thuột']

export function lotusCoffeeChannels(): SampleChannel[] {
  return [
    {
      instance: channel('webchat', 'lotus-website', 'Lotus Coffee', 'agent-care', {
        id: LOTUS_WEBSITE,
        is_default: true,
        config: { allowed_origins: ['https://lotuscoffee.example'], primary_color: '#0f6b4f' },
      }),
      summary: 'Connected',
    },
    {
      instance: channel('zalo_oa', 'lotus-zalo-oa', 'Lotus Coffee – Zalo OA', 'agent-zalo', {
        credentials: { token: 'oa-token' },
      }),
      summary: 'Connected as Lotus Coffee',
    },
    {
      instance: channel('facebook', 'lotus-facebook', 'Lotus Coffee Vietnam', 'agent-care', {
        credentials: { page_id: '104882217', page_access_token: 'EAAG-lotus', verify_token: 'lotus-verify' },
        config: { page_name: 'Lotus Coffee Vietnam' },
      }),
      summary: 'Connected to page Lotus Coffee Vietnam',
    },
    {
      instance: channel('facebook', 'fb-118204', 'fb118204', 'agent-tables', {
        credentials: { page_id: '118204', page_access_token: 'EAAG-dalat' },
        config: { page_name: 'Lotus Coffee Đà Lạt' },
      }),
      summary: 'Connected to page Lotus Coffee Đà Lạt',
    },
    {
      instance: channel('instagram', 'lotus-instagram', '@lotuscoffee.vn', 'agent-content', {
        credentials: { app_id: '771204', access_token: 'IGQV-lotus', app_secret: 'ig-secret' },
      }),
      failedStatus: {
        state: 'degraded',
        running: true,
        summary: 'Replies are slower than usual',
        detail: 'The platform answered 429 to 12 of the last 40 requests.',
        failure_kind: 'network',
        retryable: true,
        consecutive_failures: 3,
        failure_count: 12,
        first_failed_at: ago(48),
        last_healthy_at: ago(50),
        remediation: { code: 'wait', headline: 'Nothing to do yet', hint: 'Messages are sent with a delay.' },
      },
    },
    {
      instance: channel('pancake', 'lotus-pancake', 'Pancake – shop orders', 'agent-orders', {
        credentials: { api_key: 'pk-lotus', page_id: '552018' },
        config: { page_name: 'Lotus Coffee Beans' },
      }),
      summary: 'Connected to page Lotus Coffee Beans',
    },
    {
      instance: channel('zalo_personal', 'zalo-hotline', 'Hotline 1900 6868', 'agent-zalo', {
        credentials: { cookie: 'zalo-session' },
      }),
      summary: 'Connected',
    },
    {
      instance: channel('zalo_personal', 'zalo-wholesale', 'Zalo bán sỉ', 'agent-suppliers', {
        has_credentials: false,
      }),
    },
    {
      instance: channel('telegram', 'lotus-club', 'Lotus Club', 'agent-club', {
        credentials: { token: '628810:club' },
      }),
      summary: 'Connected as lotus_club_bot',
    },
    {
      instance: channel('api_chat', 'pos-tablets', 'Tablets at the tables', 'agent-tables', {
        credentials: { server_key_hash: 'a'.repeat(64), signing_secret: 'pos-secret' },
        config: { webhook_url: 'https://pos.lotuscoffee.example/replies' },
      }),
      summary: 'Connected',
    },
    ...SHOPS.map((town, index): SampleChannel => {
      const name = `facebook-${index + 1}`
      const credentials = { page_id: `2204${index}`, page_access_token: `EAAG-${index}`, verify_token: `shop-${index}` }
      return {
        instance: channel('facebook', name, `Lotus Coffee ${town}`, 'agent-care', { credentials }),
        summary: `Connected to page Lotus Coffee ${town}`,
      }
    }),
    {
      instance: channel('slack', 'operations', 'Operations', 'agent-operations', {
        purpose: 'internal',
        credentials: { bot_token: 'xoxb-lotus', app_token: 'xapp-lotus' },
      }),
      summary: 'Connected as lotus-operations',
    },
    {
      instance: channel('telegram', 'night-alerts', 'Night alerts', 'agent-night', {
        purpose: 'internal',
        credentials: { token: '771203:old' },
      }),
      failedStatus: {
        state: 'failed',
        running: false,
        summary: 'Authentication failed',
        detail: 'The platform refused the bot token (401).',
        failure_kind: 'auth',
        retryable: false,
        consecutive_failures: 14,
        failure_count: 14,
        first_failed_at: ago(190),
        last_healthy_at: ago(192),
        remediation: {
          code: 'open_credentials',
          headline: 'Enter a new bot token',
          hint: 'The token was revoked. Create a new one on the platform and save it here.',
          target: 'credentials',
        },
      },
    },
    {
      instance: channel('zalo_bot', 'shift-plan', 'Lịch ca', 'agent-operations', {
        purpose: 'internal',
        credentials: { token: 'zb-shift' },
      }),
      failedStatus: {
        state: 'failed',
        running: false,
        summary: 'The platform cannot be reached',
        detail: 'dial tcp: i/o timeout',
        failure_kind: 'network',
        retryable: true,
        consecutive_failures: 2,
        failure_count: 5,
        first_failed_at: ago(9),
        last_healthy_at: ago(10),
        remediation: { code: 'retry', headline: 'Reconnect the channel', hint: 'The platform may have been down.' },
      },
    },
    {
      instance: channel('discord', 'barista-guild', 'Barista Guild', 'agent-barista', {
        purpose: 'internal',
        credentials: { token: 'discord-lotus' },
      }),
      summary: 'Connected as Barista Guide',
    },
    {
      instance: channel('feishu', 'suppliers', 'Suppliers', 'agent-suppliers', {
        purpose: 'internal',
        credentials: { app_id: 'cli_a1', app_secret: 'feishu-secret' },
      }),
      failedStatus: { state: 'registered', running: false, summary: 'Waiting for the first event' },
    },
    {
      instance: channel('slack', 'recruiting', 'Recruiting', 'agent-recruiting', {
        purpose: 'internal',
        has_credentials: false,
      }),
    },
    {
      instance: channel('discord', 'summer-event', 'Summer event 2024', 'agent-club', {
        enabled: false,
        credentials: { token: 'discord-summer' },
      }),
    },
  ]
}

export function riverBooksChannels(): SampleChannel[] {
  return [
    {
      instance: channel('webchat', 'river-website', 'River Books', 'agent-books', {
        id: RIVER_WEBSITE,
        is_default: true,
        config: { allowed_origins: ['https://riverbooks.example'] },
      }),
      summary: 'Connected',
    },
    {
      instance: channel('facebook', 'river-facebook', 'River Books', 'agent-events', {
        credentials: { page_id: '88120', page_access_token: 'EAAG-river', verify_token: 'river-verify' },
      }),
      summary: 'Connected to page River Books',
    },
  ]
}
