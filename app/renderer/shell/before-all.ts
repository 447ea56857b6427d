import { gatewayAddress, isDesktop } from '@/foundation/connection/addresses'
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

// First of all the theme: a dark page never flashes white.
const { theme } = stateIn(STORAGE_KEYS.UI)
const isDark = theme === 'dark' || (theme !== 'light' && matchMedia('(prefers-color-scheme: dark)').matches)
document.documentElement.classList.toggle('dark', isDark)

// The content security policy forbids code made from text; without this the schema library tries it first.
Object.assign(globalThis, { __zod_globalConfig: { jitless: true } })

const { userId, token, senderID } = stateIn(STORAGE_KEYS.AUTH)
const isSignedIn = Boolean(userId && (token || senderID))
if (FIRST_FILES && !isDesktop()) {
  if (isSignedIn) openFirstSocket(gatewayAddress())
  fetchAhead(FIRST_FILES, isSignedIn ? location.pathname : '')
}

/** Everything that the address needs comes side by side, instead of each file once another one has asked for it. */
function fetchAhead({ styles, files, screens }: FirstFiles, address: string) {
  // Styles that stand in the document itself would hold up all code.
  append({ rel: 'stylesheet', href: styles })
  const [, code, texts] = screens.find(([pattern]) => new RegExp(pattern).test(address)) ?? []
  for (const at of [...(texts?.[startLanguage()] ?? []), ...(code ?? [])]) {
    const file = files[at] as string
    const isStyle = file.endsWith('.css')
    // Safari before 17 can't preload modules, but takes them from what it has loaded as scripts.
    if (!isStyle && document.createElement('link').relList.supports('modulepreload'))
      append({ rel: 'modulepreload', href: `/assets/${file}` })
    else append({ rel: 'preload', as: isStyle ? 'style' : 'script', href: `/assets/${file}` })
  }
}

function append(link: Partial<HTMLLinkElement>) {
  document.head.append(Object.assign(document.createElement('link'), { crossOrigin: '' }, link))
}

function stateIn(key: string): Record<string, unknown> {
  try {
    return JSON.parse(storedValues.getItem(key) ?? '{}').state ?? {}
  } catch {
    return {}
  }
}
