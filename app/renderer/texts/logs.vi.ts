import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './logs.en'

const texts: TranslationOf<typeof english> = {
  title: 'Nhật ký hệ thống',
  description: 'Theo dõi nhật ký trực tiếp',
  descriptionTailing: 'Đang theo dõi trực tiếp ở mức {{level}}',
  live: 'Trực tiếp',
  start: 'Bắt đầu',
  stop: 'Dừng',
  clear: 'Xóa',
  logLevel: 'Mức nhật ký',
  lowestShown: 'Mức thấp nhất được hiện',
  filterPlaceholder: 'Lọc nhật ký...',
  noMatch: 'Không có dòng nào khớp bộ lọc.',
  waiting: 'Đang chờ nhật ký...',
  clickStart: 'Nhấn "Bắt đầu" để nhận nhật ký trực tiếp.',
}

export default texts
