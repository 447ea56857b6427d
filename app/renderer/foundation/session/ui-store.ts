import { create } from 'zustand'
import { type Language, translator } from '../texts/translator'
import { safeLocalStorage } from './safe-storage'
import { STORAGE_KEYS } from './storage-keys'
import { toast } from './toast-store'

export type Theme = 'light' | 'dark' | 'system'
type AgentsViewMode = 'card' | 'list'

interface UiPreferences {
  theme: Theme
  language: Language
  /** A time zone such as "Asia/Ho_Chi_Minh", or "auto" for that of the system. */
  timezone: string
  sidebarCollapsed: boolean
  /** Rows per page, for all lists. */
  pageSize: number
  agentsViewMode: AgentsViewMode
}

interface UiState extends UiPreferences {
  /** Whether the sidebar is open on a narrow screen. This is not stored. */
  mobileSidebarOpen: boolean
  setTheme: (theme: Theme) => void
  /** Resolves when the texts of the new language are shown, or a toast says that they couldn't be loaded. */
  setLanguage: (language: Language) => Promise<void>
  setTimezone: (timezone: string) => void
  setSidebarCollapsed: (collapsed: boolean) => void
  setPageSize: (size: number) => void
  setAgentsViewMode: (mode: AgentsViewMode) => void
  setMobileSidebarOpen: (open: boolean) => void
}

/** The user's preferences. They are stored in the browser and don't depend on the signed-in user. */
export const useUiStore = create<UiState>()((set, get) => {
  function setAndStore(change: Partial<UiPreferences>) {
    set(change)
    const { theme, language, timezone, sidebarCollapsed, pageSize, agentsViewMode } = get()
    const state: UiPreferences = { theme, language, timezone, sidebarCollapsed, pageSize, agentsViewMode }
    safeLocalStorage.setItem(STORAGE_KEYS.UI, JSON.stringify({ state, version: 0 }))
  }
  return {
    ...readStored(),
    language: translator.language,
    mobileSidebarOpen: false,
    setTheme: (theme) => setAndStore({ theme }),
    async setLanguage(language) {
      if (await translator.changeLanguage(language)) setAndStore({ language })
      else toast.error(translator.t('common:loadFailed'))
    },
    setTimezone: (timezone) => setAndStore({ timezone }),
    setSidebarCollapsed: (sidebarCollapsed) => setAndStore({ sidebarCollapsed }),
    setPageSize: (pageSize) => setAndStore({ pageSize }),
    setAgentsViewMode: (agentsViewMode) => setAndStore({ agentsViewMode }),
    setMobileSidebarOpen: (mobileSidebarOpen) => set({ mobileSidebarOpen }),
  }
})

/**
 * Returns the stored preferences, with defaults for missing or invalid ones. The language comes from the translator.
 */
function readStored(): Omit<UiPreferences, 'language'> {
  const { theme, timezone, sidebarCollapsed, pageSize, agentsViewMode } = parse(
    safeLocalStorage.getItem(STORAGE_KEYS.UI),
  )
  return {
    theme: theme === 'light' || theme === 'dark' ? theme : 'system',
    timezone: typeof timezone === 'string' && timezone ? timezone : 'auto',
    sidebarCollapsed: sidebarCollapsed === true,
    pageSize: Number.isInteger(pageSize) && Number(pageSize) > 0 ? Number(pageSize) : 20,
    agentsViewMode: agentsViewMode === 'list' ? 'list' : 'card',
  }
}

function parse(stored: string | null): Record<string, unknown> {
  try {
    return JSON.parse(stored ?? '{}').state ?? {}
  } catch {
    return {}
  }
}

// Otherwise this tab would overwrite the changes of another one with its old preferences.
window.addEventListener('storage', ({ key }) => {
  if (key === STORAGE_KEYS.UI) useUiStore.setState(readStored())
})

const systemPrefersDark = window.matchMedia('(prefers-color-scheme: dark)')

function applyTheme() {
  const { theme } = useUiStore.getState()
  const isDark = theme === 'dark' || (theme === 'system' && systemPrefersDark.matches)
  document.documentElement.classList.toggle('dark', isDark)
}
applyTheme()
useUiStore.subscribe(applyTheme)
systemPrefersDark.addEventListener('change', applyTheme)
