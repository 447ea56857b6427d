import type { SameTexts } from '@/foundation/texts/translator'
import type english from './billing.en'

const texts: SameTexts<typeof english> = {
  desktopPayment: {
    opened: 'Đã mở trong trình duyệt',
    openedDesc: 'Hãy hoàn tất thanh toán trên trang web, sau đó quay lại đây để xem số dư.',
    failed: 'Không thể mở trình duyệt',
    failedDesc: 'Hãy mở trang web trong trình duyệt để hoàn tất thanh toán.',
  },
}

export default texts
