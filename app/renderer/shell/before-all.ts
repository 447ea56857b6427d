import { gatewayAddress, isDesktop } from '@/foundation/connection/addresses'
import { watchFetching } from '@/foundation/connection/fetched-ahead'
import { openFirstSocket } from '@/foundation/connection/first-socket'
import { STORAGE_KEYS } from '@/foundation/session/storage-keys'
import { storedValues } from '@/foundation/session/stored-values'
import { startLanguage } from '@/foundation/texts/start-language'

/** What a screen begins with, as numbers into the list of files. The build writes it: `scripts/document.ts`. */
interface FirstFiles {
  styles: string
  files: string[]
  /** The first whose pattern fits the address counts. Who isn't signed in is nowhere yet. */
  screens: [pattern: string, code: number[], texts: { en: number[]; vi: number[] }][]
}

declare const FIRST_FILES: FirstFiles | undefined

// This stands in the document itself and runs before anything else is there. So it is small, and imports what is.
//
// A first visit waits for few answers, and for those side by side: here the gateway's socket is opened and all files that
// the address begins with are asked for, which the build lists and joins (`scripts/few-files.ts`). Once the connection
// stands, the screen's `reads` are asked (`first-screen.ts`). Code that nobody has called for yet, as that of closed
// windows, waits until the screen has its content. `npm run bench slow-line` shows what waits for what.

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
function begin({ files, screens }: FirstFiles) {
  const { userId, token, senderID } = stateIn(STORAGE_KEYS.AUTH)
  const isSignedIn = Boolean(userId && (token || senderID))
  if (isSignedIn) openFirstSocket(gatewayAddress())

  const address = isSignedIn ? location.pathname : ''
  const [, code = [], texts] = screens.find(([pattern]) => new RegExp(pattern).test(address)) ?? []
  // Safari before 17 can't preload modules, but takes them from what it has loaded as scripts.
  const knowsModules = document.createElement('link').relList.supports('modulepreload')
  for (const at of [...(texts?.[startLanguage()] ?? []), ...code]) {
    const href = `/assets/${files[at]}`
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
