import type { SameTexts } from '@/foundation/texts/translator'
import type english from './packages.en'

const texts: SameTexts<typeof english> = {}

export default texts
