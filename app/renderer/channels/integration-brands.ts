interface IntegrationBrand {
  /** The brand's key in the tables below, or "generic". */
  key: string
  label: string
  /** The URL of the logo. Undefined for a generic brand. */
  src?: string
}

const INTEGRATION_BRAND_LABELS: Record<string, string> = {
  telegram: 'Telegram',
  feishu: 'Feishu / Lark',
  zalo: 'Zalo',
  zalo_oa: 'Zalo OA',
  zalo_personal: 'Zalo Personal',
  pancake: 'Pancake',
  gmail: 'Gmail',
  googledrive: 'Google Drive',
  googlesheets: 'Google Sheets',
  youtube: 'YouTube',
  googlecalendar: 'Google Calendar',
  googledocs: 'Google Docs',
  googleslides: 'Google Slides',
  googletasks: 'Google Tasks',
  googlemeet: 'Google Meet',
  googlephotos: 'Google Photos',
  google_search_console: 'Google Search Console',
  google_analytics: 'Google Analytics',
  googleads: 'Google Ads',
  google_maps: 'Google Maps',
  outlook: 'Outlook',
  one_drive: 'OneDrive',
  microsoft_teams: 'Microsoft Teams',
  excel: 'Excel',
  slack: 'Slack',
  whatsapp: 'WhatsApp',
  discord: 'Discord',
  notion: 'Notion',
  trello: 'Trello',
  github: 'GitHub',
  gitlab: 'GitLab',
  canva: 'Canva',
  figma: 'Figma',
  miro: 'Miro',
  facebook: 'Facebook',
  instagram: 'Instagram',
  linkedin: 'LinkedIn',
  mailchimp: 'Mailchimp',
  omnisend: 'Omnisend',
  tiktok: 'TikTok',
  tavelmir: 'Tavelmir',
}

const INTEGRATION_BRAND_ICONS: Record<string, string> = Object.fromEntries(
  Object.keys(INTEGRATION_BRAND_LABELS).map((key) => [
    key,
    key === 'tavelmir' ? '/tavelmir-icon.svg' : `/integrations/brands/${key}.svg`,
  ]),
)

/** Other spellings, as returned by `normalizeBrandKey`. */
const INTEGRATION_BRAND_ALIASES = new Map([
  ...Object.keys(INTEGRATION_BRAND_LABELS).map((key): [string, string] => [normalizeBrandKey(key), key]),
  ['lark', 'feishu'],
  ['zalobot', 'zalo'],
  ['zaloofficialaccount', 'zalo_oa'],
  ['zalopersonalaccount', 'zalo_personal'],
  ['pancakeapp', 'pancake'],
  ['slackbot', 'slack'],
  ['discordbot', 'discord'],
])

function normalizeBrandKey(slug: string | null | undefined): string {
  return (slug ?? '').toLowerCase().replace(/[^a-z0-9]+/g, '')
}

/** Finds the brand of a slug in any spelling: "Zalo OA", "zalo-oa" or "zalo_oa". */
export function resolveIntegrationBrand(slug: string | null | undefined): IntegrationBrand {
  const key = INTEGRATION_BRAND_ALIASES.get(normalizeBrandKey(slug))
  if (!key) return { key: 'generic', label: slug?.trim() || 'Integration' }
  return { key, label: INTEGRATION_BRAND_LABELS[key] ?? key, src: INTEGRATION_BRAND_ICONS[key] }
}
