import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './pending-messages.en'

const texts: TranslationOf<typeof english> = {
  title: 'Tin nhắn chờ',
  description: 'Tin nhắn từ các kênh đang được giữ lại, chờ trợ lý AI xử lý',
  emptyTitle: 'Không có tin nhắn chờ',
  emptyDescription:
    'Chưa có nhóm tin nhắn nào được giữ lại. Tin nhắn hiện ở đây khi kênh giữ chúng lại trước khi trợ lý AI xử lý.',
  howItWorks: {
    title: 'Cách hoạt động',
    step1: 'Tin nhắn từ các kênh được giữ lại khi trợ lý AI đang bận hoặc ngoại tuyến.',
    step2:
      'Khi đạt ngưỡng (mặc định 50 tin nhắn), nhóm được tự động nén: các tin nhắn cũ được tóm tắt, 15 tin gần nhất được giữ nguyên.',
    step3: 'Ở lượt tiếp theo của trợ lý, bản tóm tắt và các tin nhắn gần đây được đưa vào làm ngữ cảnh.',
    compactAction: 'sẽ bắt đầu tóm tắt ngay.',
    clearAction: 'sẽ xóa vĩnh viễn các tin nhắn đang giữ của một nhóm.',
  },
  columns: {
    channel: 'Kênh',
    group: 'Nhóm',
    messages: 'Tin nhắn',
    status: 'Trạng thái',
    lastActivity: 'Hoạt động cuối',
    actions: 'Thao tác',
  },
  topic: '> chủ đề:{{topic}}',
  compacted: 'Đã nén',
  raw: 'Chưa nén',
  compact: 'Nén',
  compacting: 'Đang nén…',
  clear: 'Xóa',
  dialog: {
    title: 'Tin nhắn — {{name}}',
    noMessages: 'Không có tin nhắn nào.',
    summary: 'Tóm tắt',
  },
  confirmClear: {
    title: 'Xóa tin nhắn?',
    description: 'Toàn bộ tin nhắn trong {{channel}} / {{key}} sẽ bị xóa vĩnh viễn. Không thể hoàn tác thao tác này.',
    confirm: 'Xóa',
  },
  toast: {
    compacted: 'Đã nén xong',
    compactedDescription: 'Đã xóa toàn bộ tin nhắn (chưa cấu hình dịch vụ AI)',
    compacting: 'Đang nén…',
    compactingDescription: 'AI đang tóm tắt ở chế độ nền. Danh sách sẽ tự động làm mới.',
    failedCompact: 'Nén không thành công',
    cleared: 'Đã xóa tin nhắn',
    failedClear: 'Không xóa được tin nhắn',
  },
}

export default texts
