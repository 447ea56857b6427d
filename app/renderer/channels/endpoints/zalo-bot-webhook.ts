import type { FieldValues } from '../fields/channel-field-schema'
import { secureRandomHex } from './secrets'

export const ZALO_BOT_WEBHOOK_PATH = '/zalobot/events'

/** Adds missing webhook settings to a Zalo bot that uses them. */
export function withZaloBotWebhook(config: FieldValues): FieldValues {
  if (config.connection_mode !== 'webhook') return config
  return {
    ...config,
    webhook_path: config.webhook_path || ZALO_BOT_WEBHOOK_PATH,
    webhook_secret: config.webhook_secret || `zb_${secureRandomHex(16)}`,
    webhook_url: config.webhook_url || new URL(ZALO_BOT_WEBHOOK_PATH, window.location.origin).href,
  }
}
