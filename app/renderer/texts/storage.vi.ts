import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './storage.en'

const texts: TranslationOf<typeof english> = {
  title: 'Lưu trữ',
  descriptionWithSize: 'Đã lưu {{size}}',
  sizeCacheInfo: 'Dung lượng được cập nhật mỗi 60 phút',
  unsupportedFile: 'Không thể xem trước loại tệp này',
  downloadFailed: 'Không tải xuống được tệp',
  readFailed: 'Không đọc được tệp',
  search: {
    label: 'Tìm theo tên trong kho lưu trữ',
    placeholder: 'Tìm tệp và thư mục',
    searching: 'Đang tìm trong kho lưu trữ...',
    error: 'Tìm kiếm không thành công',
    retry: 'Thử lại',
    minHint: 'Nhập ít nhất 2 ký tự để tìm',
    incompleteEmpty: 'Không thấy kết quả trong phần đã quét',
    empty: 'Không tìm thấy tệp hay thư mục nào',
    resultsLabel: 'Kết quả tìm trong kho lưu trữ',
    count: '{{count}} kết quả',
    truncated: 'Đang hiện 100 kết quả đầu tiên.',
    incomplete: 'Chưa quét hết',
    root: 'Thư mục gốc',
  },
  delete: {
    folderTitle: 'Xóa thư mục',
    fileTitle: 'Xóa tệp',
    description: 'Bạn có chắc muốn xóa {{name}}?',
    folderWarning: ' Mọi thứ bên trong cũng sẽ bị xóa.',
    undone: ' Không thể hoàn tác thao tác này.',
    confirmLabel: 'Xóa',
  },
  upload: {
    title: 'Tải tệp lên kho lưu trữ',
    description: 'Tải tệp lên thư mục dữ liệu của tổ chức',
  },
  tree: {
    folder: 'Trong {{folder}}',
    cut: 'Đã cắt {{name}}. Nhấn Ctrl+V ở thư mục khác để chuyển đến đó, Escape để giữ nguyên.',
    left: '{{name}} vẫn ở chỗ cũ.',
  },
  toast: {
    loadFailed: 'Không tải được danh sách tệp',
    deleted: 'Đã xóa tệp',
    deleteFailed: 'Không xóa được tệp',
    moved: '{{name}} đã được chuyển vào {{folder}}',
    moveFailed: 'Không di chuyển được tệp',
  },
}

export default texts
