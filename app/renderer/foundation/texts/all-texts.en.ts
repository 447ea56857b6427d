import type { TextGroup } from './dictionary'

export default import.meta.glob<TextGroup>('./*.en.ts', { base: '../../texts', import: 'default', eager: true })
