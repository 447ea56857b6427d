import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './system-settings.en'

const texts: TranslationOf<typeof english> = {}

export default texts
