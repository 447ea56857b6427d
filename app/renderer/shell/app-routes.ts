import type { Screen } from '@/foundation/screens/screen'

/** What the areas and their subjects list in their `screens.ts`. */
const listed = import.meta.glob<Screen[]>(['../*/screens.ts', '../*/*/screens.ts'], { import: 'SCREENS', eager: true })

export const SCREENS: Screen[] = Object.values(listed).flat()
