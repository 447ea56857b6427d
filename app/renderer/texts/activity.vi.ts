import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './activity.en'

const texts: TranslationOf<typeof english> = {
  title: 'Nhật ký hoạt động',
  description: 'Lịch sử các thay đổi về quản trị và cấu hình.',
  filters: {
    action: 'Hành động',
    allActions: 'Tất cả hành động',
    entity: 'Loại đối tượng',
    allEntities: 'Tất cả đối tượng',
    agent: 'Trợ lý AI',
  },
  actions: {
    created: 'Tạo trợ lý AI',
    updated: 'Cập nhật trợ lý AI',
    deleted: 'Xóa trợ lý AI',
  },
  columns: {
    action: 'Hành động',
    actor: 'Người thực hiện',
    entity: 'Đối tượng',
    entityId: 'Mã đối tượng',
    ipAddress: 'Địa chỉ IP',
    time: 'Thời gian',
  },
  empty: {
    title: 'Chưa có hoạt động nào',
    description: 'Các thao tác quản trị sẽ được ghi lại ở đây.',
  },
}

export default texts
