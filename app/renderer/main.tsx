import { StrictMode, Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import { importWithRetry } from '@/foundation/connection/import-with-retry'
import { startClients } from '@/foundation/connection/start-clients'
import { markTextLanguages } from '@/foundation/texts/text-languages'
import { translatorReady } from '@/foundation/texts/translator'
import { keepClickAfterLayoutShift } from '@/foundation/ui/click-after-layout-shift'
import { ignoreGhostClicks } from '@/foundation/ui/ghost-clicks'
import { AppProviders } from './shell/app-providers'
import { openLinksOutside } from './shell/open-links-outside'
import { prefetchFirstScreen } from './shell/prefetch-first-screen'
import { AppRoutes, createRouter } from './shell/router'
import { removeSplash } from './shell/splash'
import { stylesReady } from './shell/styles-ready'
import '@/foundation/ui/theme.css'
import './shell/shell.css'
import './shell/all-styles'

void start()

/**
 * Not a top-level `await`, which would cause a deadlock: this function waits for the code of the first screen, and that
 * code imports modules from the same chunk as this file.
 */
async function start() {
  const clients = startClients()
  const router = createRouter()
  markTextLanguages()
  ignoreGhostClicks()
  keepClickAfterLayoutShift()
  // The code of the F6 navigation loads when the user presses the first key.
  window.addEventListener(
    'keydown',
    (first) =>
      void importWithRetry(() => import('@/foundation/ui/f6-navigation')).then((parts) => parts.handleF6(first)),
    { once: true },
  )
  openLinksOutside()
  // Fonts load after the styles, because the screen's code and data are more urgent.
  const styled = stylesReady()
  void styled.then(() => document.fonts.load('1em "Inter Variable"'))
  await Promise.all([translatorReady, styled, prefetchFirstScreen(router, clients)])
  createRoot(document.getElementById('root') as HTMLElement).render(
    <StrictMode>
      <AppProviders clients={clients}>
        <Suspense>
          <AppRoutes router={router} />
        </Suspense>
      </AppProviders>
    </StrictMode>,
  )
  removeSplash()
}
