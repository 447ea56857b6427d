import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './approvals.en'

const texts: TranslationOf<typeof english> = {
  title: 'Phê duyệt',
  description: 'Xem xét và phê duyệt các yêu cầu thực thi nhạy cảm từ trợ lý AI.',
  pendingCount: '{{count}} đang chờ',
  request: '{{agentId}} xin phép chạy: {{command}}',
  emptyTitle: 'Không có yêu cầu chờ phê duyệt',
  emptyDescription: 'Mọi yêu cầu thực thi đã được xử lý. Yêu cầu mới sẽ hiện ở đây ngay khi có.',
  allowOnce: {
    title: 'Cho phép một lần',
    description: 'Cho phép trợ lý AI "{{agentId}}" chạy "{{command}}"?',
    confirm: 'Cho phép một lần',
  },
  allowAlways: {
    title: 'Luôn cho phép',
    description: 'Luôn cho phép trợ lý AI "{{agentId}}" chạy "{{command}}"? Từ nay lệnh này sẽ được tự động phê duyệt.',
    confirm: 'Luôn cho phép',
  },
  deny: {
    title: 'Từ chối thực thi',
    description: 'Từ chối yêu cầu chạy "{{command}}" của trợ lý AI "{{agentId}}"?',
    confirm: 'Từ chối',
  },
  toast: {
    approved: 'Đã phê duyệt',
    actionApproved: 'Thao tác đã được phê duyệt',
    alwaysAllowed: 'Thao tác từ nay luôn được cho phép',
    denied: 'Đã từ chối',
    actionDenied: 'Thao tác đã bị từ chối',
    failedApprove: 'Không phê duyệt được',
    failedDeny: 'Không từ chối được',
    unknownError: 'Lỗi không xác định',
  },
}

export default texts
