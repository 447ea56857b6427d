import type { SameTexts } from '@/foundation/texts/translator'
import type english from './mcp.en'

const texts: SameTexts<typeof english> = {}

export default texts
