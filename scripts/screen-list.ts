import { join } from 'node:path'
import { runnerImport } from 'vite'
import type { Screen } from '../app/renderer/foundation/screens/screen.ts'

const ROOT = join(import.meta.dirname, '../app/renderer')

export interface ListedScreen extends Pick<Screen, 'path' | 'prefetch' | 'admin'> {
  /** The file of the page. The overview has none, because it is part of the start chunk. */
  page?: string
}

/**
 * Returns the screens that the areas list in their `screens.ts`, with the file of each page instead of its component.
 */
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
          filter: { id: /\/lazy-with-reload\.ts$|\.tsx$/ },
          handler: (_, id) => (id.endsWith('.tsx') ? 'export {}' : LAZY_WITH_RELOAD),
        },
      },
    ],
  })
  return module.SCREENS
}

/** At this point Vite has already resolved the path in `() => import('./agents-page')`, relative to the root. */
const LAZY_WITH_RELOAD = `export const lazyWithReload = (load) => ${JSON.stringify(ROOT)} + /"(.+)"/.exec(load)[1]`
