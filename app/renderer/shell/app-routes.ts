import type { Screen } from '@/foundation/screens/screen'

const listed = import.meta.glob<Screen[]>(['../*/screens.ts', '../*/*/screens.ts'], { import: 'SCREENS', eager: true })

export const SCREENS: Screen[] = Object.values(listed).flat()
