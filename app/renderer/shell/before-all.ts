import { gatewayAddress, isDesktop } from '@/foundation/connection/addresses'
import { watchFetching } from '@/foundation/connection/fetched-ahead'
import { openFirstSocket } from '@/foundation/connection/first-socket'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import { storedValues } from '@/foundation/session/stored-values'
import { startLanguage } from '@/foundation/texts/start-language'

/** The names of the built files, written by `scripts/document.ts`. */
export interface FirstFiles {
  styles: string
  /** The first screen whose pattern matches the path counts. The start has the code of those that aren't listed. */
  screens: [pattern: string, files: string[]][]
  startTexts: { en: string[]; vi: string[] }
  allTexts: { en: string[]; vi: string[] }
}

declare const FIRST_FILES: FirstFiles | undefined

// This stands in the document itself and runs before anything else is there. So it is small, and imports what is.
//
// A first visit waits for few answers, and for those side by side: here the gateway's socket is opened and all files that
// the path begins with are requested, which the build lists (`scripts/document.ts`). Once the connection stands, the
// screen's `reads` are asked (`first-screen.ts`). Code that nobody has called for yet, as that of closed windows, waits
// until the screen has its content. `npm run bench slow-line` shows what waits for what.

// First of all the theme: a dark page never flashes white.
const { theme } = stateIn(STORAGE_KEYS.UI)
const isDark = theme === 'dark' || (theme !== 'light' && matchMedia('(prefers-color-scheme: dark)').matches)
document.documentElement.classList.toggle('dark', isDark)

// The content security policy forbids code made from text; without this the schema library tries it first.
Object.assign(globalThis, { __zod_globalConfig: { jitless: true } })

if (FIRST_FILES) {
  // Styles that stand in the document itself would hold up all code.
  append({ rel: 'stylesheet', href: FIRST_FILES.styles })
  // The desktop has its files at hand, and its backend elsewhere.
  if (!isDesktop()) begin(FIRST_FILES)
}

/** Everything that the address needs is asked for side by side, instead of each once another one has come. */
function begin({ screens, startTexts, allTexts }: FirstFiles) {
  const { userId, token, senderID } = stateIn(STORAGE_KEYS.AUTH)
  const isSignedIn = Boolean(userId && (token || senderID))
  if (isSignedIn) openFirstSocket(gatewayAddress())

  const [, code = []] = (isSignedIn && screens.find(([pattern]) => new RegExp(pattern).test(location.pathname))) || []
  const language = startLanguage()
  // Code comes before texts, because it takes longer to compile.
  const files = [...code, ...startTexts[language], ...(code.length > 0 ? allTexts[language] : [])]
  // Safari before 17 can't preload modules, but takes them from what it has loaded as scripts.
  const knowsModules = document.createElement('link').relList.supports('modulepreload')
  for (const file of files) {
    const href = `/${file}`
    if (href.endsWith('.css')) append({ rel: 'preload', as: 'style', href })
    else append(knowsModules ? { rel: 'modulepreload', href } : { rel: 'preload', as: 'script', href })
  }
}

function append(properties: Partial<HTMLLinkElement>) {
  const link = Object.assign(document.createElement('link'), { crossOrigin: '' }, properties)
  watchFetching(link)
  document.head.append(link)
}

function stateIn(key: string): Record<string, unknown> {
  try {
    return JSON.parse(storedValues.getItem(key) ?? '{}').state ?? {}
  } catch {
    return {}
  }
}
