import { create } from 'zustand'
import { pageLeaveReason, sessionLeaveReason } from '@/foundation/leaving/leave-guards'
import { type SafeStorage, safeLocalStorage, safeSessionStorage } from './safe-storage'
import { STORAGE_KEYS } from './storage-keys'

export type Role = 'owner' | 'admin' | 'operator' | 'viewer'

/** A workspace, as shown in lists and pickers. */
export interface TenantSummary {
  id: string
  name: string
  slug: string
}

/** Stored in `localStorage`, for all tabs. */
export interface Credentials {
  token: string
  refreshToken: string
  userId: string
  /** The id of a paired device, which may connect without a token. */
  senderID: string
  isPlatformAdmin: boolean
}

/** The result of a successful handshake: the role of the user, and the workspace of the connection. */
export interface Membership {
  role: Role
  tenant: TenantSummary
  isOwner: boolean
  isPlatformAdmin: boolean
  edition: string
  serverInfo: ServerInfo | null
}

interface ServerInfo {
  version?: string
}

export interface AuthState extends Credentials {
  /** Increases with every change of credentials, so that a late response can be recognized as outdated. */
  authGeneration: number
  /** From the successful handshake until the connection is lost or closed. */
  connected: boolean
  /**
   * The connection has been lost for 4 seconds; most reconnects are faster. Only then is the screen hidden. Until then
   * requests wait for the reconnect.
   */
  isOffline: boolean
  serverInfo: ServerInfo | null
  // The results of the handshake are kept when the connection is lost. Screens depend on them, and would otherwise be
  // closed or lose unsaved edits.
  /** Empty before the first handshake. */
  role: Role | ''
  /** Empty before the first handshake with the chosen workspace. */
  tenantId: string
  tenantName: string
  /** The chosen workspace. It is kept when the connection is lost or the page is reloaded. */
  tenantSlug: string
  tenantSelected: boolean
  /** The workspace of the current connection. Until the user has chosen a workspace, the server picks one. */
  boundTenant: TenantSummary | null
  /** Whether the user owns the workspace. */
  isOwner: boolean
  edition: string
  availableTenants: TenantSummary[]
  /** Whether `availableTenants` has been loaded since the sign-in. */
  tenantsLoaded: boolean
  /** The last session ended because the user has lost access to the workspace. */
  isRevoked: boolean
  /** Set while this device is waiting for its approval. */
  pairing: { code: string; senderId: string } | null

  signIn: (credentials: Credentials) => void
  /** Removes the session from this device. Use `signOut` to end it on the server too. */
  clear: () => void
  /**
   * Removes credentials that the server no longer accepts, but keeps the user id. If the same user signs in again,
   * nothing is lost, not even unsaved edits.
   */
  expire: () => void
  replaceTokens: (tokens: Pick<Credentials, 'token' | 'refreshToken'>) => void
  /** Applies what another tab has stored: new tokens, another user, or a sign-out. */
  syncFromStorage: () => void
  /** Switches to a workspace. The gateway client then reconnects by itself. */
  chooseTenant: (slug: string) => void
  /** Makes new tabs start in the workspace of this tab. */
  shareTenantWithNewTabs: () => void
  /** Clears the chosen workspace, so that the user is asked to choose one. */
  leaveTenant: () => void
  setConnected: (membership: Membership) => void
  setDisconnected: () => void
  setTenants: (tenants: TenantSummary[]) => void
  setPairing: (pairing: AuthState['pairing']) => void
}

export type AuthStore = ReturnType<typeof createAuthStore>

/**
 * Creates the store of the session. To simulate several tabs, tests create several stores with the same `storage`, but
 * each with its own `tabStorage`.
 */
export function createAuthStore(storage: SafeStorage, tabStorage: SafeStorage) {
  // Credentials are stored only when they change. Otherwise a tab could overwrite the newer tokens of another one.
  let lastStored = storage.getItem(STORAGE_KEYS.AUTH)
  let offlineTimer: ReturnType<typeof setTimeout> | undefined

  /** A reloaded tab stays in its workspace. A new tab starts in the one that was last used. */
  function storedTenant() {
    const tenantSlug = tabStorage.getItem(STORAGE_KEYS.TENANT_ID) ?? storage.getItem(STORAGE_KEYS.TENANT_ID) ?? ''
    if (tenantSlug) tabStorage.setItem(STORAGE_KEYS.TENANT_ID, tenantSlug)
    return { tenantSlug, tenantSelected: tenantSlug !== '' }
  }

  return create<AuthState>((set, get) => {
    const applyCredentials = (credentials: Credentials) => {
      const { userId, authGeneration } = get()
      if (credentials.userId !== userId) tabStorage.removeItem(STORAGE_KEYS.TENANT_ID)
      const fresh = credentials.userId === userId ? {} : { ...NO_WORKSPACE, ...storedTenant() }
      set({ ...fresh, ...credentials, authGeneration: authGeneration + 1 })
    }
    const storeCredentials = (credentials: Credentials) => {
      if (credentials.userId !== get().userId) storage.removeItem(STORAGE_KEYS.TENANT_ID)
      if (credentials.userId) storage.setItem(STORAGE_KEYS.AUTH, JSON.stringify({ state: credentials, version: 0 }))
      else storage.removeItem(STORAGE_KEYS.AUTH)
      lastStored = storage.getItem(STORAGE_KEYS.AUTH)
      applyCredentials(credentials)
    }
    return {
      ...NO_WORKSPACE,
      ...readCredentials(lastStored),
      ...storedTenant(),
      authGeneration: 0,

      signIn: storeCredentials,
      clear: () => storeCredentials(SIGNED_OUT),
      expire: () => storeCredentials({ ...SIGNED_OUT, userId: get().userId }),
      replaceTokens: ({ token, refreshToken }) => storeCredentials({ ...credentialsOf(get()), token, refreshToken }),
      syncFromStorage: () => {
        const stored = storage.getItem(STORAGE_KEYS.AUTH)
        if (stored === lastStored) return
        lastStored = stored
        const credentials = readCredentials(stored)
        // After a sign-out in another tab, unsaved edits in this one are kept, as after an expired session.
        const hasUnsavedEdits = !credentials.userId && (pageLeaveReason() || sessionLeaveReason())
        applyCredentials(hasUnsavedEdits ? { ...credentials, userId: get().userId } : credentials)
      },

      chooseTenant: (slug) => {
        tabStorage.setItem(STORAGE_KEYS.TENANT_ID, slug)
        storage.setItem(STORAGE_KEYS.TENANT_ID, slug)
        storage.setItem(STORAGE_KEYS.TENANT_HINT, slug)
        const { boundTenant, availableTenants, tenantSlug } = get()
        const name = availableTenants.find((tenant) => tenant.slug === slug)?.name ?? ''
        const chosen = { tenantSlug: slug, tenantName: name, tenantSelected: true }
        if (boundTenant?.slug === slug) set({ ...chosen, tenantId: boundTenant.id })
        else set({ ...chosen, ...DISCONNECTED, ...(slug !== tenantSlug && NO_MEMBERSHIP) })
      },
      shareTenantWithNewTabs: () => {
        const { tenantSlug } = get()
        if (tenantSlug) storage.setItem(STORAGE_KEYS.TENANT_ID, tenantSlug)
      },
      leaveTenant: () => {
        tabStorage.removeItem(STORAGE_KEYS.TENANT_ID)
        for (const key of [STORAGE_KEYS.TENANT_ID, STORAGE_KEYS.TENANT_HINT]) storage.removeItem(key)
        set({ ...NO_WORKSPACE, ...storedTenant() })
      },
      setConnected: ({ tenant, ...membership }) => {
        const { pairing, ...state } = get()
        if (pairing) storeCredentials({ ...credentialsOf(state), senderID: pairing.senderId })
        // If the server has connected to another workspace than the chosen one, that one is chosen from now on.
        const chosen = get().tenantSelected
          ? { tenantId: tenant.id, tenantName: tenant.name, tenantSlug: tenant.slug }
          : {}
        set({ ...membership, ...chosen, boundTenant: tenant, connected: true, isOffline: false, pairing: null })
      },
      setDisconnected: () => {
        const { connected, isOffline } = get()
        // Without a session, there is no reconnect to wait for.
        if (!isSignedIn(get())) {
          if (!isOffline) set(DISCONNECTED)
          return
        }
        if (!connected) return
        set({ ...DISCONNECTED, isOffline: false })
        clearTimeout(offlineTimer)
        offlineTimer = setTimeout(() => get().connected || set({ isOffline: true }), OFFLINE_DELAY)
      },
      setTenants: (availableTenants) => {
        set({ availableTenants, tenantsLoaded: true })
        if (get().tenantSelected) return
        // Chooses the only workspace, or else the one that the user worked in last.
        const last = storage.getItem(STORAGE_KEYS.TENANT_HINT)
        const preselected =
          availableTenants.length === 1 ? availableTenants[0] : availableTenants.find(({ slug }) => slug === last)
        if (preselected) get().chooseTenant(preselected.slug)
      },
      setPairing: (pairing) => set({ pairing }),
    }
  })
}

const SIGNED_OUT: Credentials = { token: '', refreshToken: '', userId: '', senderID: '', isPlatformAdmin: false }

/** In milliseconds. By then, the first two attempts to reconnect have been made: the second one starts after 3 s. */
const OFFLINE_DELAY = 4000

const DISCONNECTED = { connected: false, isOffline: true, boundTenant: null }

// The role is kept. Without it, the layout would be hidden while the connection changes to another workspace.
const NO_MEMBERSHIP = { tenantId: '', isOwner: false }

const NO_WORKSPACE = {
  ...DISCONNECTED,
  ...NO_MEMBERSHIP,
  serverInfo: null,
  role: '' as const,
  tenantName: '',
  edition: 'standard',
  availableTenants: [],
  tenantsLoaded: false,
  isRevoked: false,
  pairing: null,
}

/**
 * Whether the user or the workspace has changed between two states. A sign-in and the first choice of a workspace don't
 * count.
 */
export function hasSessionChanged(before: AuthState, now: AuthState): boolean {
  return (
    (before.userId !== '' && before.userId !== now.userId) ||
    (before.tenantSlug !== '' && before.tenantSlug !== now.tenantSlug)
  )
}

/** A session needs a user id, and a token or the id of a paired device. */
export function isSignedIn({ userId, token, senderID }: Credentials): boolean {
  return userId !== '' && (token !== '' || senderID !== '')
}

function credentialsOf({ token, refreshToken, userId, senderID, isPlatformAdmin }: Credentials): Credentials {
  return { token, refreshToken, userId, senderID, isPlatformAdmin }
}

function readCredentials(stored: string | null): Credentials {
  try {
    return credentialsOf({ ...SIGNED_OUT, ...JSON.parse(stored ?? '{}').state })
  } catch {
    return SIGNED_OUT
  }
}

export const useAuthStore = createAuthStore(safeLocalStorage, safeSessionStorage)

const RANKS: Record<string, number> = { owner: 4, admin: 3, operator: 2, viewer: 1 }

/** Whether a role includes the rights of `minimum`. An empty or unknown role has no rights. */
export function hasMinimumRole(role: string, minimum: Role): boolean {
  return (RANKS[role] ?? 0) >= (RANKS[minimum] ?? 0)
}
