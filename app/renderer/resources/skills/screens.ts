import { ROUTES } from '@/foundation/routes'
import { lazyWithReload } from '@/foundation/screens/lazy-with-reload'
import type { Screen } from '@/foundation/screens/screen'

export const SCREENS: Screen[] = [
  {
    path: [ROUTES.SKILLS, ROUTES.SKILL_DETAIL],
    page: lazyWithReload(() => import('./screen/skills-page'), 'SkillsPage'),
    prefetch: () => [['skills.list']],
  },
]
