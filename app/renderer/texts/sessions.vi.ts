import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './sessions.en'

const texts: TranslationOf<typeof english> = {
  title: 'Hội thoại',
  description: 'Xem và quản lý các cuộc hội thoại',
  search: 'Tìm hội thoại...',
  columns: {
    conversation: 'Hội thoại',
    agent: 'Trợ lý AI',
    context: 'Ngữ cảnh',
    messages: 'Tin nhắn',
    updated: 'Cập nhật',
  },
  empty: {
    title: 'Chưa có hội thoại nào',
    description: 'Hội thoại sẽ xuất hiện ở đây khi bạn bắt đầu trò chuyện với một trợ lý AI.',
    noMatch: 'Không có hội thoại phù hợp',
    noMatchDescription: 'Hãy thử từ khóa khác.',
  },
  context: {
    usage: '~{{used}} / {{window}} token ({{percent}}%)',
    compacted: 'Đã nén {{count}} lần',
  },
  detail: {
    back: 'Về danh sách hội thoại',
    rename: 'Đổi tên hội thoại',
    messages: 'tin nhắn',
    in: 'vào',
    out: 'ra',
    empty: 'Hội thoại này chưa có tin nhắn',
    reset: 'Đặt lại',
    delete: 'Xóa',
  },
  deleteDialog: {
    title: 'Xóa hội thoại',
    description: 'Toàn bộ tin nhắn trong hội thoại này sẽ bị xóa vĩnh viễn.',
  },
  resetDialog: {
    title: 'Đặt lại hội thoại',
    description: 'Toàn bộ tin nhắn sẽ bị xóa để bắt đầu lại hội thoại từ đầu.',
  },
  summary: { title: 'Tóm tắt', more: 'Xem thêm', less: 'Thu gọn' },
  system: { title: 'Tin nhắn hệ thống', show: 'xem chi tiết', hide: 'ẩn' },
  toast: {
    deleted: 'Đã xóa hội thoại',
    deleteFailed: 'Không xóa được hội thoại',
    reset: 'Đã đặt lại hội thoại',
    resetFailed: 'Không đặt lại được hội thoại',
    updated: 'Đã cập nhật hội thoại',
    updateFailed: 'Không cập nhật được hội thoại',
  },
}

export default texts
