import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './tenants.en'

const texts: TranslationOf<typeof english> = {
  currentTenant: 'Không gian làm việc hiện tại',
  roleOwner: 'Chủ sở hữu',
  roleAdmin: 'Quản trị viên',
  roleOperator: 'Nhân viên vận hành',
  roleViewer: 'Người xem',
  workspaceInfo: {
    title: 'Thông tin không gian làm việc',
    description:
      'Cập nhật tên hiển thị của không gian làm việc hiện tại. Quyền truy cập và gói dịch vụ không thay đổi.',
    name: 'Tên không gian làm việc',
    readOnly: 'Chỉ chủ sở hữu và quản trị viên không gian làm việc mới có thể thay đổi thông tin này.',
    saved: 'Đã cập nhật thông tin không gian làm việc',
    saveError: 'Không thể lưu thông tin không gian làm việc. Hãy kiểm tra kết nối và quyền của bạn rồi thử lại.',
  },
}

export default texts
