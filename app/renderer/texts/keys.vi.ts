import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './keys.en'

const texts: TranslationOf<typeof english> = {
  next: 'F6 chuyển đến phần tiếp theo của trang',
  back: 'Shift+F6 quay lại phần trước.',
}

export default texts
