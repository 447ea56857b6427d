import type { SameTexts } from '@/foundation/texts/translator'
import type english from './common.en'

const texts: SameTexts<typeof english> = {
  add: 'Thêm',
  rows_one: '{{count}} dòng',
  rows_other: '{{count}} dòng',
  errors: { serverError: 'Đã xảy ra lỗi. Vui lòng thử lại sau.' },
}

export default texts
