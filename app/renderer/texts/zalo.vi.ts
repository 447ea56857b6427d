import type { SameTexts } from '@/foundation/texts/translator'
import type english from './zalo.en'

const texts: SameTexts<typeof english> = {
  qr: {
    title: 'Đăng nhập bằng mã QR — {{name}}',
    imageAlt: 'Mã QR Zalo',
    generating: 'Đang tạo mã QR...',
    scanHint: 'Quét bằng ứng dụng Zalo của bạn (hết hạn sau ~100 giây)',
    successful: 'Đăng nhập thành công! Kênh đang khởi động...',
    failed: 'Không đăng nhập được. Vui lòng tạo mã QR mới rồi thử lại.',
    startFailed: 'Không tạo được phiên đăng nhập bằng mã QR',
    loginFailed: 'Đăng nhập bằng mã QR không thành công',
  },
  contacts: {
    allowedUsers: 'Người dùng được phép',
    load: 'Tải danh bạ',
    search: 'Tìm trong danh bạ...',
    friends: 'Bạn bè',
    groups: 'Nhóm',
    membersCount: '{{count}} thành viên',
    none: 'Không có liên hệ nào',
    noneMatch: 'Không có liên hệ nào khớp với "{{search}}"',
    addManually: 'Thêm ID thủ công',
    idsHint: 'ID người dùng hoặc ID nhóm Zalo',
    completeQrLogin: 'Đăng nhập bằng mã QR để tải danh bạ',
    loadError: 'Không tải được danh bạ. Vui lòng thử lại.',
  },
}

export default texts
