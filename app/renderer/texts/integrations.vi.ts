import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './integrations.en'

const texts: TranslationOf<typeof english> = {
  title: 'Kết nối ứng dụng',
  description: 'Kết nối các ứng dụng được tổ chức cho phép và quản lý các kết nối cá nhân của bạn.',
  googleWarnings: {
    multipleEmails:
      'Các ứng dụng Google của bạn đang kết nối bằng nhiều địa chỉ email khác nhau. Hãy kiểm tra lại trước khi để trợ lý làm việc giữa các ứng dụng Google trong cùng tổ chức.',
    reusedEmail: 'Email {{email}} đang được dùng cho nhiều ứng dụng Google: {{toolkits}}.',
  },
  empty: 'Tổ chức chưa cấu hình API key hoặc chưa bật ứng dụng nào.',
  connectedAs: 'Đã kết nối với: {{account}}',
  status: {
    connected: 'Đã kết nối',
    disconnected: 'Chưa kết nối',
    pending: 'Đang chờ',
    error: 'Lỗi',
    unknown: 'Trạng thái không rõ',
  },
  connect: 'Kết nối',
  reconnect: 'Kết nối lại',
  refresh: 'Làm mới',
  refreshed: 'Đã làm mới trạng thái kết nối.',
  refreshFailed: 'Không làm mới được trạng thái',
  refreshFailedDesc: 'Không kiểm tra được trạng thái xác minh. Vui lòng thử lại sau.',
  disconnect: 'Ngắt kết nối',
  disconnected: 'Đã ngắt kết nối ứng dụng này.',
  disconnectFailed: 'Không ngắt được kết nối',
  disconnectFailedDesc: 'Có lỗi khi ngắt kết nối. Vui lòng thử lại sau.',
  signIn: {
    opened: 'Đã mở trang cấp quyền',
    openedDesc: 'Hãy hoàn tất đăng nhập trong cửa sổ hoặc thẻ vừa mở.',
    startFailed: 'Không bắt đầu kết nối được',
    startFailedDesc: 'Vui lòng thử kết nối lại sau ít phút.',
    completed: 'Đã kết nối ứng dụng.',
    failed: 'Kết nối ứng dụng không thành công',
    failedDesc: 'Hãy quay lại trang này và thử lại.',
    pendingUpdate: 'Đã nhận cập nhật cấp quyền từ cửa sổ đăng nhập',
    pendingUpdateDesc: 'Trạng thái kết nối đang được làm mới.',
    pendingTimeout: 'Chưa xác nhận được trạng thái kết nối',
    pendingTimeoutDesc: 'Nếu bạn đã đăng nhập xong, hãy chờ một chút rồi bấm Làm mới.',
    checkFailed: 'Không kiểm tra được trạng thái kết nối',
    checkFailedDesc: 'Vui lòng bấm Làm mới để kiểm tra lại kết nối.',
  },
}

export default texts
