import type { SameTexts } from '@/foundation/texts/translator'
import type english from './providers.en'

const texts: SameTexts<typeof english> = {
  list: { poolBadge: 'Pool', auto: '(tự động)' },
  toast: {
    created: 'Đã thêm dịch vụ AI',
    createdDesc: 'Đã thêm "{{name}}" thành công',
    updated: 'Đã cập nhật dịch vụ AI',
    deleted: 'Đã xóa dịch vụ AI',
    failedCreate: 'Không thể thêm dịch vụ AI',
    failedCreateDesc: 'Không thể thêm dịch vụ AI. Vui lòng kiểm tra lại cấu hình và thử lại.',
    failedUpdate: 'Không thể cập nhật dịch vụ AI',
    failedUpdateDesc: 'Không thể lưu cập nhật dịch vụ AI. Vui lòng thử lại sau.',
    failedDelete: 'Không thể xóa dịch vụ AI',
    failedDeleteDesc: 'Không thể xóa dịch vụ AI. Vui lòng thử lại sau.',
  },
}

export default texts
