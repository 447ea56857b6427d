/** The keys of the dashboard in the browser's storage. */
export const STORAGE_KEYS = {
  AUTH: 'tavelmir:auth',
  UI: 'tavelmir:ui',
  TENANT_ID: 'tavelmir:tenant_id',
  TENANT_HINT: 'tavelmir:tenant_hint',
  LANGUAGE: 'tavelmir:language',
  KNOWS_PARTS_KEY: 'tavelmir:knows_parts_key',
  ONBOARDING_DISMISSED: 'tavelmir:overview_onboarding_dismissed',
} as const
