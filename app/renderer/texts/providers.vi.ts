import type { SameTexts } from '@/foundation/texts/translator'
import type english from './providers.en'

const texts: SameTexts<typeof english> = {
  list: { poolBadge: 'Pool', auto: '(tự động)' },
}

export default texts
