import type { TextGroup } from './dictionary'

export default import.meta.glob<TextGroup>('./*.vi.ts', { base: '../../texts', import: 'default', eager: true })
