import { StrictMode, Suspense } from 'react'
import { createRoot } from 'react-dom/client'
import { translatorReady } from '@/foundation/texts/translator'
import { ignoreStrayInput } from '@/foundation/ui/stray-input'
import { AppProviders } from './shell/app-providers'
import { openLinksOutside } from './shell/open-links-outside'
import { AppRoutes } from './shell/router'
import { removeSplash } from './shell/splash'
import '@/foundation/ui/theme.css'
import './shell/shell.css'

await translatorReady
ignoreStrayInput()
openLinksOutside()
createRoot(document.getElementById('root') as HTMLElement).render(
  <StrictMode>
    <AppProviders>
      <Suspense>
        <AppRoutes />
      </Suspense>
    </AppProviders>
  </StrictMode>,
)
removeSplash()
