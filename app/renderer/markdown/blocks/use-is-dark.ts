import { useSyncExternalStore } from 'react'

/** Whether the dark theme is active, by the user's choice or the system's setting. */
export function useIsDark(): boolean {
  return useSyncExternalStore(watchTheme, isDark, isDark)
}

function isDark(): boolean {
  return document.documentElement.classList.contains('dark')
}

function watchTheme(onChange: () => void): () => void {
  const observer = new MutationObserver(onChange)
  observer.observe(document.documentElement, { attributeFilter: ['class'] })
  return () => observer.disconnect()
}
