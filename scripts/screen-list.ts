import { join } from 'node:path'
import { runnerImport } from 'vite'
import type { Screen } from '../app/renderer/foundation/screens/screen.ts'
import { fileOf } from './texts-with-code.ts'

const ROOT = join(import.meta.dirname, '../app/renderer')
const IMPORT = /\bimport\('([^']+)'\)/g

export interface ListedScreen extends Pick<Screen, 'path' | 'reads' | 'admin'> {
  /** Where its page is written. */
  page: string
}

/** What the areas list in their `screens.ts`, with the file of each page in the place of its code. */
export async function listScreens(): Promise<ListedScreen[]> {
  const { module } = await runnerImport<{ SCREENS: ListedScreen[] }>(join(ROOT, 'shell/app-routes.ts'), {
    root: ROOT,
    configFile: false,
    logLevel: 'error',
    resolve: { tsconfigPaths: true },
    plugins: [
      {
        name: 'files-for-pages',
        enforce: 'pre',
        transform: {
          filter: { id: /\/(lazy-with-reload|screens)\.ts$/ },
          handler: (code, id) => ({
            code: id.endsWith('/screens.ts') ? nameFiles(code, id) : 'export const lazyWithReload = (load) => load()',
            map: null,
          }),
        },
      },
    ],
  })
  return module.SCREENS
}

/** Puts the file of each page in the place of its import. */
export function nameFiles(code: string, id: string): string {
  return code.replace(IMPORT, (_, name) => JSON.stringify(fileOf(name, id)))
}
