import { openEarlySocket } from '@/foundation/connection/early-socket'
import { trackPreload } from '@/foundation/connection/preloaded-files'
import { gatewayUrl, isDesktop } from '@/foundation/connection/urls'
import { safeLocalStorage } from '@/foundation/session/safe-storage'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import { startLanguage } from '@/foundation/texts/start-language'

/** The names of the built files. `scripts/html-head.ts` inserts them. */
export interface FirstFiles {
  styles: string
  /**
   * The code of each screen, by the pattern of its path; the first match counts. Screens in the entry chunk need no
   * further files, so their list is empty.
   */
  screens: [pattern: string, files: string[]][]
  startTexts: { en: string[]; vi: string[] }
  allTexts: { en: string[]; vi: string[] }
}

declare const FIRST_FILES: FirstFiles | undefined

// This script is inlined into the HTML document and runs before all other code. Keep it small, including its imports.
//
// It makes a first visit fast by loading in parallel: it opens the gateway's socket and preloads all files that the URL
// needs, which the build lists (`scripts/html-head.ts`). The screen's `prefetch` requests don't wait for
// its code (`prefetch-first-screen.ts`). Code that isn't needed yet, such as that of closed dialogs, loads after the
// screen's content. `npm run bench slow-line` shows which request waits for which.

// Sets the theme first, so that a dark page never flashes white.
const { theme } = readStoredState(STORAGE_KEYS.UI)
const isDark = theme === 'dark' || (theme !== 'light' && matchMedia('(prefers-color-scheme: dark)').matches)
document.documentElement.classList.toggle('dark', isDark)

// The content security policy forbids `new Function`. This setting keeps Zod from trying it.
Object.assign(globalThis, { __zod_globalConfig: { jitless: true } })

if (FIRST_FILES) {
  // A `<link>` in the HTML itself would block all scripts until the styles have loaded.
  append({ rel: 'stylesheet', href: FIRST_FILES.styles })
  // The desktop app has its files on disk, and its backend on another host.
  if (!isDesktop()) preloadForUrl(FIRST_FILES)
}

/**
 * Requests everything that the URL needs in parallel, instead of one file after the other as imports are discovered.
 */
function preloadForUrl({ screens, startTexts, allTexts }: FirstFiles) {
  const { userId, token, senderID } = readStoredState(STORAGE_KEYS.AUTH)
  const isSignedIn = Boolean(userId && (token || senderID))
  if (isSignedIn) openEarlySocket(gatewayUrl())

  const [, code = []] = (isSignedIn && screens.find(([pattern]) => new RegExp(pattern).test(location.pathname))) || []
  const language = startLanguage()
  // Code comes before texts, because it takes longer to compile.
  const files = [...code, ...startTexts[language], ...(code.length > 0 ? allTexts[language] : [])]
  // Safari before 17 doesn't support `modulepreload`, but it reuses modules that were preloaded as scripts.
  const supportsModulePreload = document.createElement('link').relList.supports('modulepreload')
  for (const file of files) {
    const href = `/${file}`
    if (href.endsWith('.css')) append({ rel: 'preload', as: 'style', href })
    else append(supportsModulePreload ? { rel: 'modulepreload', href } : { rel: 'preload', as: 'script', href })
  }
}

function append(properties: Partial<HTMLLinkElement>) {
  const link = Object.assign(document.createElement('link'), { crossOrigin: '' }, properties)
  trackPreload(link)
  document.head.append(link)
}

function readStoredState(key: string): Record<string, unknown> {
  try {
    return JSON.parse(safeLocalStorage.getItem(key) ?? '{}').state ?? {}
  } catch {
    return {}
  }
}
