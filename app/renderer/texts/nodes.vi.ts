import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './nodes.en'

const texts: TranslationOf<typeof english> = {
  title: 'Phê duyệt kết nối thiết bị',
  description: 'Quản lý thiết bị đã kết nối và các yêu cầu kết nối đang chờ',
  emptyTitle: 'Không có thiết bị',
  emptyDescription: 'Chưa có thiết bị nào kết nối, cũng không có yêu cầu nào đang chờ.',
  pending: {
    title: 'Yêu cầu đang chờ ({{count}})',
    sender: 'Người gửi:',
    chat: 'Cuộc trò chuyện:',
    approve: 'Phê duyệt',
    deny: 'Từ chối',
  },
  paired: {
    title: 'Thiết bị đã kết nối ({{count}})',
    channel: 'Kênh',
    senderId: 'ID người gửi',
    connected: 'Kết nối lúc',
    approvedBy: 'Người phê duyệt',
    actions: 'Thao tác',
    disconnect: 'Ngắt kết nối',
  },
  approve: {
    title: 'Phê duyệt kết nối thiết bị',
    description:
      'Phê duyệt yêu cầu kết nối từ {{channel}}:{{senderId}} (mã: {{code}})? Thiết bị này sẽ có thể tương tác với trợ lý AI.',
    confirm: 'Phê duyệt',
  },
  deny: {
    title: 'Từ chối kết nối',
    description: 'Từ chối yêu cầu kết nối từ {{channel}}:{{senderId}} (mã: {{code}})? Yêu cầu sẽ bị xóa.',
    confirm: 'Từ chối',
  },
  revoke: {
    title: 'Ngắt kết nối thiết bị',
    description: 'Ngắt kết nối {{channel}}:{{senderId}}? Thiết bị sẽ phải kết nối lại từ đầu.',
    confirm: 'Ngắt kết nối',
  },
  toast: {
    failedApprove: 'Không phê duyệt được kết nối',
    failedDeny: 'Không từ chối được kết nối',
    failedRevoke: 'Không ngắt được kết nối của thiết bị',
  },
}

export default texts
