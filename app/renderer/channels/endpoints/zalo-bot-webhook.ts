import type { FieldValues } from '../fields/channel-field-schema'
import { secureRandomHex } from './secrets'

export const ZALO_BOT_WEBHOOK_PATH = '/zalobot/events'

/** The settings of a Zalo bot that is to be called, with what Zalo needs for that where it is missing. */
export function withZaloBotWebhook(config: FieldValues): FieldValues {
  if (config.connection_mode !== 'webhook') return config
  return {
    ...config,
    webhook_path: config.webhook_path || ZALO_BOT_WEBHOOK_PATH,
    webhook_secret: config.webhook_secret || `zb_${secureRandomHex(16)}`,
    webhook_url: config.webhook_url || new URL(ZALO_BOT_WEBHOOK_PATH, window.location.origin).href,
  }
}
