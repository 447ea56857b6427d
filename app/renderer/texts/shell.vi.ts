import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './shell.en'

const texts: TranslationOf<typeof english> = {
  signIn: {
    title: 'Đăng nhập {{brand}}',
    email: 'Địa chỉ e-mail',
    password: 'Mật khẩu',
    showPassword: 'Hiện mật khẩu',
    hidePassword: 'Ẩn mật khẩu',
    submit: 'Đăng nhập',
    submitting: 'Đang đăng nhập…',
    refused: 'E-mail hoặc mật khẩu không đúng. Vui lòng kiểm tra và thử lại.',
    invited: 'Bạn có một lời mời. Hãy đăng nhập để chấp nhận.',
    expired:
      'Bạn đã bị đăng xuất: phiên đăng nhập đã hết hạn hoặc mật khẩu đã được đổi. Hãy đăng nhập lại để tiếp tục việc đang làm.',
    revoked: 'Bạn không còn quyền truy cập không gian làm việc vừa mở ở đây.',
  },
  workspaces: {
    title: 'Chọn không gian làm việc',
    description: 'Bạn có thể chuyển đổi bất cứ lúc nào từ menu tài khoản.',
    none: 'Chưa có không gian làm việc',
    noneDescription:
      'Tài khoản của bạn chưa thuộc không gian làm việc nào. Hãy nhờ quản trị viên mời bạn, sau đó kiểm tra lại.',
  },
  connection: {
    connecting: 'Đang kết nối…',
    reconnecting: 'Mất kết nối. Đang kết nối lại…',
    unreachable: 'Không thể kết nối máy chủ',
    unreachableDescription:
      'Máy chủ không phản hồi. Nội dung bạn đã nhập vẫn được giữ lại. Hãy kiểm tra mạng rồi thử lại.',
    refused: 'Máy chủ đã từ chối kết nối',
    otherWorkspace: 'Chọn không gian làm việc khác',
  },
  pairing: {
    title: 'Đang chờ phê duyệt',
    description: 'Quản trị viên cần phê duyệt thiết bị này trước khi bạn tiếp tục. Hãy gửi cho họ mã sau:',
    hint: 'Trang này sẽ tự tiếp tục sau khi được phê duyệt.',
  },
  account: {
    title: 'Tài khoản của bạn chưa hoàn tất',
    description: 'Tài khoản của bạn còn thiếu một số thông tin. Hãy hoàn tất cùng quản trị viên, sau đó kiểm tra lại.',
  },
  invite: {
    title: 'Tham gia không gian làm việc',
    description: 'Bạn được mời vào một không gian làm việc trên {{brand}}.',
    accept: 'Chấp nhận lời mời',
    accepting: 'Đang chấp nhận…',
    failed: 'Không thể chấp nhận lời mời',
    noToken: 'Liên kết này không đầy đủ. Hãy mở lại liên kết trong e-mail mời.',
    otherAccount: 'Dùng tài khoản khác',
    skip: 'Để sau',
  },
  checkAgain: 'Kiểm tra lại',
  signOut: 'Đăng xuất',

  roleLowered: {
    title: 'Vai trò của bạn trong không gian làm việc đã thay đổi',
    message: 'Vai trò hiện tại: {{role}}. Những gì bạn không còn được phép làm sẽ không hiển thị nữa.',
  },
  frame: {
    skip: 'Chuyển đến nội dung',
    mainNavigation: 'Điều hướng chính',
    quickNavigation: 'Điều hướng nhanh',
    collapseSidebar: 'Thu gọn thanh bên',
    expandSidebar: 'Mở rộng thanh bên',
    menu: 'Menu',
    unread_other: '{{count}} hội thoại chưa đọc',
    pairing_other: '{{count}} thiết bị đang chờ',
    balance: 'Số dư',
    balanceHint: 'Còn lại sau khi trừ phần giữ cho các lượt gọi AI đang chạy',
  },
  menu: {
    open: 'Menu tài khoản',
    planLoading: 'Đang tải gói…',
    planFailed: 'Không tải được gói dịch vụ',
    noPlan: 'Chưa có gói',
    topUp: 'Nạp tiền',
    apiKeys: 'Khóa API',
    theme: 'Giao diện',
    light: 'Sáng',
    dark: 'Tối',
    system: 'Hệ thống',
    language: 'Ngôn ngữ',
  },
}

export default texts
