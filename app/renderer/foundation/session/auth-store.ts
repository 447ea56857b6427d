import { create } from 'zustand'
import { heldByPage, heldBySession } from '@/foundation/leaving/holds'
import { STORAGE_KEYS } from './storage-keys'
import { type StoredValues, storedValues, valuesOfTab } from './stored-values'

export type Role = 'owner' | 'admin' | 'operator' | 'viewer'

/** A workspace as lists and pickers show it. */
export interface TenantSummary {
  id: string
  name: string
  slug: string
}

/** What outlives the page, shared by all tabs. */
export interface Credentials {
  token: string
  refreshToken: string
  userId: string
  /** The id of a paired device, which may connect without a token. */
  senderID: string
  isPlatformAdmin: boolean
}

/** What a successful handshake tells about the member and the workspace the connection is bound to. */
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
  /** Raised by every change of credentials, so that late answers can tell whether they still count. */
  authGeneration: number
  /** From the successful handshake until the connection is lost or closed. */
  connected: boolean
  /**
   * Without a connection for longer than a blink of the line, which is mostly back by its second try. Only this hides a
   * screen, locks a control or tells anything; what somebody does before waits for the connection.
   */
  isAway: boolean
  serverInfo: ServerInfo | null
  // What the handshake tells about the member and the workspace stays while a lost connection comes back: screens read
  // by it, and one that saw it vanish would drop what is being typed, or be left.
  /** Empty before the first handshake. */
  role: Role | ''
  /** Empty before the first handshake with the chosen workspace. */
  tenantId: string
  tenantName: string
  /** The chosen workspace; survives a lost connection and a reload. */
  tenantSlug: string
  tenantSelected: boolean
  /** The workspace that the live connection speaks for, which may not be the chosen one yet. */
  boundTenant: TenantSummary | null
  /** Whether the user owns the workspace. */
  isOwner: boolean
  edition: string
  availableTenants: TenantSummary[]
  /** Whether `availableTenants` was answered since sign-in: before, nobody knows if there is a choice to make. */
  tenantsLoaded: boolean
  /** The last session ended because its user was shut out of the workspace. */
  isRevoked: boolean
  /** Set while this device waits for somebody to approve it. */
  pairing: { code: string; senderId: string } | null

  signIn: (credentials: Credentials) => void
  /** Forgets the session on this device. `signOut` also tells the server. */
  clear: () => void
  /**
   * The server takes the credentials no more. Whose session it was stays known: who signs in again as the same user has
   * left nothing, and finds everything as it was.
   */
  expire: () => void
  replaceTokens: (tokens: Pick<Credentials, 'token' | 'refreshToken'>) => void
  /** Takes over what another tab stored meanwhile: newer tokens, another user, or a sign-out. */
  readStored: () => void
  /** Makes a workspace the one that everything is about. The connection follows by itself. */
  chooseTenant: (slug: string) => void
  /** Lets the next tab begin in the workspace of this one, where somebody works now. */
  offerTenant: () => void
  /** Forgets the chosen one: the member is asked anew. */
  leaveTenant: () => void
  setConnected: (membership: Membership) => void
  setDisconnected: () => void
  setTenants: (tenants: TenantSummary[]) => void
  setPairing: (pairing: AuthState['pairing']) => void
}

export type AuthStore = ReturnType<typeof createAuthStore>

/** Two stores over one storage, each with values `ofTab` alone, behave like two tabs. */
export function createAuthStore(storage: StoredValues, ofTab: StoredValues) {
  // Written only when credentials change: a tab that wrote on every change of state would put its old
  // tokens over the newer ones of another tab.
  let lastStored = storage.getItem(STORAGE_KEYS.AUTH)
  let blink: ReturnType<typeof setTimeout> | undefined

  /** A tab that is loaded anew stays in its workspace; a new one begins in the one that was last in use. */
  function storedTenant() {
    const tenantSlug = ofTab.getItem(STORAGE_KEYS.TENANT_ID) ?? storage.getItem(STORAGE_KEYS.TENANT_ID) ?? ''
    if (tenantSlug) ofTab.setItem(STORAGE_KEYS.TENANT_ID, tenantSlug)
    return { tenantSlug, tenantSelected: tenantSlug !== '' }
  }

  return create<AuthState>((set, get) => {
    const take = (credentials: Credentials) => {
      const { userId, authGeneration } = get()
      if (credentials.userId !== userId) ofTab.removeItem(STORAGE_KEYS.TENANT_ID)
      const fresh = credentials.userId === userId ? {} : { ...NO_WORKSPACE, ...storedTenant() }
      set({ ...fresh, ...credentials, authGeneration: authGeneration + 1 })
    }
    const takeAndStore = (credentials: Credentials) => {
      if (credentials.userId !== get().userId) storage.removeItem(STORAGE_KEYS.TENANT_ID)
      if (credentials.userId) storage.setItem(STORAGE_KEYS.AUTH, JSON.stringify({ state: credentials, version: 0 }))
      else storage.removeItem(STORAGE_KEYS.AUTH)
      lastStored = storage.getItem(STORAGE_KEYS.AUTH)
      take(credentials)
    }
    return {
      ...NO_WORKSPACE,
      ...readCredentials(lastStored),
      ...storedTenant(),
      authGeneration: 0,

      signIn: takeAndStore,
      clear: () => takeAndStore(SIGNED_OUT),
      expire: () => takeAndStore({ ...SIGNED_OUT, userId: get().userId }),
      replaceTokens: ({ token, refreshToken }) => takeAndStore({ ...credentialsOf(get()), token, refreshToken }),
      readStored: () => {
        const stored = storage.getItem(STORAGE_KEYS.AUTH)
        if (stored === lastStored) return
        lastStored = stored
        const credentials = readCredentials(stored)
        // Whoever signs out in one tab may be writing in this one, and finds that again like after an expired session.
        const isWriting = !credentials.userId && (heldByPage() || heldBySession())
        take(isWriting ? { ...credentials, userId: get().userId } : credentials)
      },

      chooseTenant: (slug) => {
        ofTab.setItem(STORAGE_KEYS.TENANT_ID, slug)
        storage.setItem(STORAGE_KEYS.TENANT_ID, slug)
        storage.setItem(STORAGE_KEYS.TENANT_HINT, slug)
        const { boundTenant, availableTenants, tenantSlug } = get()
        const name = availableTenants.find((tenant) => tenant.slug === slug)?.name ?? ''
        const chosen = { tenantSlug: slug, tenantName: name, tenantSelected: true }
        if (boundTenant?.slug === slug) set({ ...chosen, tenantId: boundTenant.id })
        else set({ ...chosen, ...DISCONNECTED, ...(slug !== tenantSlug && NO_MEMBERSHIP) })
      },
      offerTenant: () => {
        const { tenantSlug } = get()
        if (tenantSlug) storage.setItem(STORAGE_KEYS.TENANT_ID, tenantSlug)
      },
      leaveTenant: () => {
        ofTab.removeItem(STORAGE_KEYS.TENANT_ID)
        for (const key of [STORAGE_KEYS.TENANT_ID, STORAGE_KEYS.TENANT_HINT]) storage.removeItem(key)
        set({ ...NO_WORKSPACE, ...storedTenant() })
      },
      setConnected: ({ tenant, ...membership }) => {
        const { pairing, ...state } = get()
        if (pairing) takeAndStore({ ...credentialsOf(state), senderID: pairing.senderId })
        // The connection asked for the chosen workspace. A server that bound it to another one has the last word.
        const chosen = get().tenantSelected
          ? { tenantId: tenant.id, tenantName: tenant.name, tenantSlug: tenant.slug }
          : {}
        set({ ...membership, ...chosen, boundTenant: tenant, connected: true, isAway: false, pairing: null })
      },
      setDisconnected: () => {
        const { connected, isAway } = get()
        // A session that has ended waits for nothing.
        if (!isStorable(get())) return isAway || set(DISCONNECTED)
        if (!connected) return
        set({ ...DISCONNECTED, isAway: false })
        clearTimeout(blink)
        blink = setTimeout(() => get().connected || set({ isAway: true }), LONGEST_BLINK)
      },
      setTenants: (availableTenants) => {
        set({ availableTenants, tenantsLoaded: true })
        if (get().tenantSelected) return
        // Whoever signs in again goes on where they were; an only workspace leaves no choice.
        const last = storage.getItem(STORAGE_KEYS.TENANT_HINT)
        const obvious =
          availableTenants.length === 1 ? availableTenants[0] : availableTenants.find(({ slug }) => slug === last)
        if (obvious) get().chooseTenant(obvious.slug)
      },
      setPairing: (pairing) => set({ pairing }),
    }
  })
}

const SIGNED_OUT: Credentials = { token: '', refreshToken: '', userId: '', senderID: '', isPlatformAdmin: false }

/** In milliseconds. The second try begins 3 s after the loss. */
const LONGEST_BLINK = 4000

const DISCONNECTED = { connected: false, isAway: true, boundTenant: null }

// The role stays: the frame needn't go while the connection changes to another workspace.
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
 * Whether the user or the workspace of an earlier moment has been left since. Coming from nowhere (signing in, the
 * first choice of a workspace) leaves nothing behind.
 */
export function hasLeft(before: AuthState, now: AuthState): boolean {
  return (
    (before.userId !== '' && before.userId !== now.userId) ||
    (before.tenantSlug !== '' && before.tenantSlug !== now.tenantSlug)
  )
}

/** A session needs a user and something to prove it with. */
export function isStorable({ userId, token, senderID }: Credentials): boolean {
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

export const useAuthStore = createAuthStore(storedValues, valuesOfTab)

const RANKS: Record<string, number> = { owner: 4, admin: 3, operator: 2, viewer: 1 }

/** Whether a role may do what `minimum` may. An unknown or empty role may nothing. */
export function hasMinimumRole(role: string, minimum: Role): boolean {
  return (RANKS[role] ?? 0) >= (RANKS[minimum] ?? 0)
}
