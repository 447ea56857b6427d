import { create } from 'zustand'
import { type Language, translator } from '../texts/translator'
import { STORAGE_KEYS } from './storage-keys'
import { storedValues } from './stored-values'

export type Theme = 'light' | 'dark' | 'system'
type AgentsViewMode = 'card' | 'list'

interface UiPreferences {
  theme: Theme
  language: Language
  /** A zone name, or "auto" for the system's own. */
  timezone: string
  sidebarCollapsed: boolean
  /** Rows on a page, shared by every list. */
  pageSize: number
  agentsViewMode: AgentsViewMode
}

interface UiState extends UiPreferences {
  /** Whether the sidebar lies over a narrow screen; forgotten with the page. */
  mobileSidebarOpen: boolean
  setTheme: (theme: Theme) => void
  /** Settles when the texts of the new language are loaded and shown. */
  setLanguage: (language: Language) => Promise<void>
  setTimezone: (timezone: string) => void
  setSidebarCollapsed: (collapsed: boolean) => void
  setPageSize: (size: number) => void
  setAgentsViewMode: (mode: AgentsViewMode) => void
  setMobileSidebarOpen: (open: boolean) => void
}

/** How this browser's user likes the dashboard. Kept in the browser, independent of who is signed in. */
export const useUiStore = create<UiState>()((set, get) => {
  function keep(change: Partial<UiPreferences>) {
    set(change)
    const { theme, language, timezone, sidebarCollapsed, pageSize, agentsViewMode } = get()
    const state: UiPreferences = { theme, language, timezone, sidebarCollapsed, pageSize, agentsViewMode }
    storedValues.setItem(STORAGE_KEYS.UI, JSON.stringify({ state, version: 0 }))
  }
  return {
    ...readStored(),
    language: translator.language,
    mobileSidebarOpen: false,
    setTheme: (theme) => keep({ theme }),
    async setLanguage(language) {
      await translator.changeLanguage(language)
      keep({ language })
    },
    setTimezone: (timezone) => keep({ timezone }),
    setSidebarCollapsed: (sidebarCollapsed) => keep({ sidebarCollapsed }),
    setPageSize: (pageSize) => keep({ pageSize }),
    setAgentsViewMode: (agentsViewMode) => keep({ agentsViewMode }),
    setMobileSidebarOpen: (mobileSidebarOpen) => set({ mobileSidebarOpen }),
  }
})

/** What was stored, with the usual in place of what is missing or unreadable. The translator knows the language. */
function readStored(): Omit<UiPreferences, 'language'> {
  const { theme, timezone, sidebarCollapsed, pageSize, agentsViewMode } = parse(storedValues.getItem(STORAGE_KEYS.UI))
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

// Else a tab would write its old preferences over those changed in another one.
window.addEventListener('storage', ({ key }) => {
  if (key === STORAGE_KEYS.UI) useUiStore.setState(readStored())
})

const systemPrefersDark = window.matchMedia('(prefers-color-scheme: dark)')

// From here on the page follows the preference and the system without anybody else's help.
function showTheme() {
  const { theme } = useUiStore.getState()
  const isDark = theme === 'dark' || (theme === 'system' && systemPrefersDark.matches)
  document.documentElement.classList.toggle('dark', isDark)
}
showTheme()
useUiStore.subscribe(showTheme)
systemPrefersDark.addEventListener('change', showTheme)
