import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: ROUTES.TTS,
    page: lazyWithReload(() => import('./page/tts-page'), 'TtsPage'),
    admin: true,
    prefetch: () => ['/v1/tts/config'],
  },
]
