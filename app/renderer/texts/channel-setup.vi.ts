import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './channel-setup.en'

const texts: TranslationOf<typeof english> = {
  facebook: {
    webhookTitle: 'Cấu hình webhook Facebook',
    webhookHint: 'Sao chép URL callback và Verify Token này vào phần Webhook của Meta App để xác minh.',
    preCreateTitle: 'Cấu hình webhook trên Meta',
    preCreateNotice:
      'Kênh cần được tạo và bật trước khi cấu hình trên Meta App. Sau khi tạo, bạn sẽ được đưa đến phần cài đặt kênh để lấy URL Webhook và Verify Token đã lưu.',
    disabledWarning:
      'Kênh này đang tắt. Meta chỉ xác minh được webhook khi kênh đã bật và đang chạy. Vui lòng bật kênh trước khi cấu hình hoặc xác minh trên Meta App.',
    webhookUrlLabel: 'URL callback của webhook',
    verifyTokenLabel: 'Verify Token',
    webhookFields: 'Các trường cần đăng ký',
    legacyNoticeTitle: 'Kênh đang dùng Verify Token chung cũ',
    legacyNoticeDesc:
      'Trước đây kênh này dùng token webhook chung của hệ thống. Token được ẩn để bảo mật. Cấu hình webhook hiện có trên Meta App vẫn hoạt động.',
    setCustomTokenBtn: 'Đặt Verify Token riêng',
    customTokenInputLabel: 'Nhập Verify Token riêng mới:',
    customTokenPlaceholder: 'Nhập token hoặc bấm Tạo',
    generateTokenBtn: 'Tạo token ngẫu nhiên',
    generate: 'Tạo',
    applyToken: 'Áp dụng',
    customTokenWarning: 'Lưu ý: sau khi lưu, bạn phải cập nhật Verify Token mới này trong phần Webhook của Meta App.',
    unsavedTokenNotice: 'Token mới (chưa lưu)',
    changeTokenBtn: 'Đổi token',
    discardChange: 'Bỏ thay đổi',
  },
  instagram: {
    webhookTitle: 'Cấu hình webhook Instagram',
    webhookHint:
      'Sao chép URL callback và Verify Token này vào phần webhook Instagram của Meta App, rồi đăng ký các trường tin nhắn bên dưới.',
    webhookUrlLabel: 'URL callback của webhook',
    verifyTokenLabel: 'Verify Token',
    webhookFields: 'Các trường webhook',
  },
  pancake: {
    webhookTitle: 'Cấu hình Webhook Pancake (pancake.app)',
    webhookHint: 'Dán Webhook URL vào phần Cấu hình Webhook của trang trên Pancake Dashboard.',
    webhookUrlLabel: 'Webhook URL',
  },
  zaloBot: {
    title: 'Cấu hình webhook Zalo Bot',
    description:
      'Dùng URL này khi connection_mode = webhook. Khi chạy nội bộ hoặc thử nghiệm, polling hoạt động mà không cần địa chỉ công khai.',
    urlLabel: 'URL Webhook',
    copyTitle: 'Sao chép URL webhook',
    defaultCallbackPath: 'Đường dẫn callback mặc định',
  },
}

export default texts
