/** An app that the workspace allows, with this user's connection to it. */
export interface AppToolkitConnection {
  toolkit: string
  name?: string
  /** The status as the connection service names it. */
  status?: string | null
  connected?: boolean
  account_display_name?: string | null
  external_account_label?: string | null
  external_account_email?: string | null
}

export function isConnected({ connected, status }: Pick<AppToolkitConnection, 'connected' | 'status'>): boolean {
  return connected === true || ['active', 'connected'].includes(status?.toLowerCase() ?? '')
}

const KNOWN_STATES = ['pending', 'error', 'disconnected'] as const
export type ToolkitState = (typeof KNOWN_STATES)[number] | 'connected' | 'unknown'

export function stateOf(connection: AppToolkitConnection): ToolkitState {
  if (isConnected(connection)) return 'connected'
  const status = connection.status?.trim().toLowerCase() ?? ''
  if (!status) return 'disconnected'
  return KNOWN_STATES.find((state) => state === status) ?? 'unknown'
}

export function accountOf(connection: AppToolkitConnection): string | undefined {
  const { account_display_name, external_account_label, external_account_email } = connection
  return [account_display_name, external_account_label, external_account_email]
    .map((name) => name?.trim())
    .find(Boolean)
}

const GOOGLE_TOOLKITS = new Set([
  'gmail',
  'googledrive',
  'googlesheets',
  'youtube',
  'googlecalendar',
  'googledocs',
  'googleslides',
  'googletasks',
  'googlemeet',
  'googlephotos',
  'google_search_console',
  'google_analytics',
  'googleads',
  'google_maps',
])

/** The Google accounts that the connected apps use, each with its apps. */
export function googleAccountsOf(connections: AppToolkitConnection[]): [email: string, toolkits: string[]][] {
  const accounts = new Map<string, string[]>()
  for (const { toolkit, connected, external_account_email } of connections) {
    const email = external_account_email?.trim().toLowerCase()
    if (!connected || !email || !GOOGLE_TOOLKITS.has(toolkit)) continue
    accounts.set(email, [...(accounts.get(email) ?? []), toolkit])
  }
  return [...accounts]
}
