import { join } from 'node:path'
import type { Plugin } from 'vite'
import { type Beginning, documentHead } from './document.ts'
import { type ListedScreen, listScreens } from './screen-list.ts'
import { sharedCode } from './shared-code.ts'
import { TextFiles } from './text-files.ts'
import { namespacesOf } from './texts-with-code.ts'

const ROOT = join(import.meta.dirname, '../app/renderer')
const START = join(ROOT, 'main.tsx')
const SIGN_IN = join(ROOT, 'shell/sign-in/sign-in-screen.tsx')
const OVERVIEW = join(ROOT, 'operations/overview/overview-page.tsx')

/**
 * Builds few files, so that a screen waits for some ten of them and not for a hundred, and lets the document ask for
 * them all at once.
 */
export function fewFiles(): Plugin[] {
  const texts = new TextFiles()
  // Whoever begins signs in and sees the overview. That must be small.
  const apart = new Set([START, SIGN_IN, OVERVIEW])
  let screens: ListedScreen[] = []
  let entry = ''
  const plugin: Plugin = {
    name: 'few-files',
    apply: 'build',
    config: () => ({
      build: {
        rolldownOptions: {
          // Files may hand on more than their own code asks for.
          preserveEntrySignatures: 'allow-extension',
          output: {
            codeSplitting: {
              groups: [
                { name: 'start', tags: ['$initial'] },
                sharedCode(() => ({ entry, pages: pagesOf(screens), apart })),
              ],
            },
          },
        },
      },
    }),
    configResolved({ root, build }) {
      entry = String(build.rolldownOptions.input ?? join(root, 'index.html'))
    },
    async buildStart() {
      screens = await listScreens()
      texts.arrange(pagesOf(screens), apart)
    },
  }
  const begin = (pattern: string, page: string): Beginning => {
    const spoken = [START, page].flatMap(namespacesOf)
    return { pattern, page, texts: { en: texts.modulesFor(spoken, 'en'), vi: texts.modulesFor(spoken, 'vi') } }
  }
  const beginnings = () => [
    begin('^$', SIGN_IN),
    ...screens
      .flatMap(({ path, page }) => [path].flat().map((one) => ({ path: one, page })))
      // Fixed segments win over parameters.
      .sort((one, other) => (one.path.replaceAll(':', '~') < other.path.replaceAll(':', '~') ? -1 : 1))
      .map(({ path, page }) => begin(patternOf(path), page)),
    begin('', OVERVIEW),
  ]
  return [plugin, texts.plugin, documentHead(beginnings)]
}

function pagesOf(screens: ListedScreen[]): Set<string> {
  return new Set(screens.map(({ page }) => page))
}

/** "/chat/:sessionKey?" also serves "/chat". */
function patternOf(path: string): string {
  return `^${path.replace(/\/:\w+\?/, '(/[^/]+)?').replace(/:\w+/g, '[^/]+')}/?$`
}
