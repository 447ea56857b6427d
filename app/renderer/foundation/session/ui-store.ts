import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { type Language, translator } from '../texts/translator'

export type Theme = 'light' | 'dark' | 'system'
export type AgentsViewMode = 'card' | 'list'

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
export const useUiStore = create<UiState>()(
  persist(
    (set) => ({
      theme: 'system',
      language: translator.language,
      timezone: 'auto',
      sidebarCollapsed: false,
      pageSize: 20,
      agentsViewMode: 'card',
      mobileSidebarOpen: false,
      setTheme: (theme) => set({ theme }),
      async setLanguage(language) {
        await translator.changeLanguage(language)
        set({ language })
      },
      setTimezone: (timezone) => set({ timezone }),
      setSidebarCollapsed: (sidebarCollapsed) => set({ sidebarCollapsed }),
      setPageSize: (pageSize) => set({ pageSize }),
      setAgentsViewMode: (agentsViewMode) => set({ agentsViewMode }),
      setMobileSidebarOpen: (mobileSidebarOpen) => set({ mobileSidebarOpen }),
    }),
    {
      name: 'tavelmir:ui',
      partialize: ({ theme, language, timezone, sidebarCollapsed, pageSize, agentsViewMode }): UiPreferences => ({
        theme,
        language,
        timezone,
        sidebarCollapsed,
        pageSize,
        agentsViewMode,
      }),
      merge: (stored, current) => ({ ...current, ...readable(stored) }),
    },
  ),
)

/** What was stored, without what another version or a person's edit made unreadable. The translator knows the language. */
function readable(stored: unknown): Partial<UiPreferences> {
  const { theme, timezone, sidebarCollapsed, pageSize, agentsViewMode } = (stored ?? {}) as Record<string, unknown>
  return {
    ...((theme === 'light' || theme === 'dark') && { theme }),
    ...(typeof timezone === 'string' && timezone !== '' && { timezone }),
    ...(typeof sidebarCollapsed === 'boolean' && { sidebarCollapsed }),
    ...(Number.isInteger(pageSize) && Number(pageSize) > 0 && { pageSize: Number(pageSize) }),
    ...(agentsViewMode === 'list' && { agentsViewMode }),
  }
}

/** Whether the dark look shows now, by choice or by the system's setting. */
export function isDarkTheme(): boolean {
  const { theme } = useUiStore.getState()
  return theme === 'dark' || (theme === 'system' && systemPrefersDark.matches)
}

const systemPrefersDark = window.matchMedia('(prefers-color-scheme: dark)')

// From here on the page follows the preference and the system without anybody else's help.
function showTheme() {
  document.documentElement.classList.toggle('dark', isDarkTheme())
}
showTheme()
useUiStore.subscribe(showTheme)
systemPrefersDark.addEventListener('change', showTheme)
