/** The names under which the dashboard keeps things in the browser's storage. */
export const STORAGE_KEYS = {
  AUTH: 'tavelmir:auth',
  UI: 'tavelmir:ui',
  TENANT_ID: 'tavelmir:tenant_id',
  TENANT_HINT: 'tavelmir:tenant_hint',
  LANGUAGE: 'tavelmir:language',
  TOKEN: 'tavelmir:token',
  USER_ID: 'tavelmir:userId',
  SENDER_ID: 'tavelmir:senderID',
  THEME: 'tavelmir:theme',
  SIDEBAR_COLLAPSED: 'tavelmir:sidebarCollapsed',
  TIMEZONE: 'tavelmir:timezone',
  ONBOARDING_DISMISSED: 'tavelmir:overview_onboarding_dismissed',
} as const
