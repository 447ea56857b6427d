import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './contacts.en'

const texts: TranslationOf<typeof english> = {
  title: 'Danh bạ',
  description: 'Liên hệ được tự động thu thập từ mọi kênh.',
  search: 'Tìm theo tên, tên người dùng hoặc ID...',
  filter: 'Lọc',
  filters: {
    channel: 'Kênh',
    allChannels: 'Tất cả kênh',
    type: 'Loại',
    allTypes: 'Tất cả loại',
    user: 'Người dùng',
    group: 'Nhóm',
    topic: 'Topic',
  },
  selected: 'Đã chọn {{count}}',
  select: 'Chọn {{name}}',
  selectAll: 'Chọn tất cả trên trang này',
  empty: {
    title: 'Chưa có liên hệ',
    description: 'Liên hệ sẽ hiện ở đây khi có người nhắn cho trợ lý AI của bạn qua các kênh.',
    filteredTitle: 'Không có liên hệ phù hợp',
    filteredDescription: 'Hãy thử từ khóa hoặc bộ lọc khác.',
  },
  table: {
    name: 'Tên',
    username: 'Tên người dùng',
    senderId: 'ID người gửi',
    channel: 'Kênh',
    type: 'Loại',
    lastSeen: 'Lần cuối thấy',
  },
  merged: 'Đã gộp',
  merge: {
    title: 'Gộp liên hệ',
    description:
      'Liên kết các liên hệ đã chọn với một người dùng của tổ chức, để nhận ra cùng một người trên nhiều kênh.',
    action: 'Gộp',
    unmerge: 'Tách',
    choice: 'Gộp vào',
    linkExisting: 'Liên kết với người dùng có sẵn',
    selectUser: 'Chọn người dùng của tổ chức...',
    createNew: 'Tạo người dùng mới',
    displayName: 'Tên hiển thị',
    displayNamePlaceholder: 'ví dụ: Nguyễn Văn An',
    userId: 'ID người dùng',
    userIdPlaceholder: 'Mã định danh duy nhất',
    defaultUserId: 'Default: {{id}}',
    success: 'Đã gộp các liên hệ',
    failed: 'Không thể gộp liên hệ',
    unmerged: 'Đã tách các liên hệ',
    unmergeFailed: 'Không thể tách liên hệ',
  },
}

export default texts
