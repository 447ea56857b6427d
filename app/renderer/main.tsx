import { StrictMode, Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import { loadCode } from '@/foundation/connection/load-code'
import { startClients } from '@/foundation/connection/start-clients'
import { markTextLanguages } from '@/foundation/texts/text-languages'
import { translatorReady } from '@/foundation/texts/translator'
import { keepMovedPress } from '@/foundation/ui/kept-press'
import { ignoreStrayInput } from '@/foundation/ui/stray-input'
import { AppProviders } from './shell/app-providers'
import { fetchFirstScreen } from './shell/first-screen'
import { openLinksOutside } from './shell/open-links-outside'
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
  ignoreStrayInput()
  keepMovedPress()
  // The code of the F6 navigation loads when the user presses the first key.
  window.addEventListener(
    'keydown',
    (first) => void loadCode(() => import('@/foundation/ui/parts-key')).then((parts) => parts.skipByKey(first)),
    { once: true },
  )
  openLinksOutside()
  // Fonts load after the styles, because the screen's code and data are more urgent.
  const styled = stylesReady()
  void styled.then(() => document.fonts.load('1em "Inter Variable"'))
  await Promise.all([translatorReady, styled, fetchFirstScreen(router, clients)])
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
