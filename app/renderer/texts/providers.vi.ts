import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './providers.en'

const texts: TranslationOf<typeof english> = {
  list: { poolBadge: 'Pool', auto: '(tự động)' },
}

export default texts
