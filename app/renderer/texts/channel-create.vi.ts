import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './channel-create.en'

const texts: TranslationOf<typeof english> = {
  customerTitle: 'Kết nối kênh khách hàng',
  internalTitle: 'Kết nối kênh nội bộ',
  step1Title: '1. Chọn nền tảng',
  step2Title: '2. Cấu hình & kết nối',
  backToPlatforms: 'Đổi nền tảng',
  create: 'Tạo',
  authenticate: 'Xác thực — {{label}}',
  configure: 'Cấu hình — {{label}}',
  skip: 'Bỏ qua',
  picker: {
    customerSubtitle: 'Chọn mạng xã hội hoặc kênh nhắn tin để AI chăm sóc khách hàng và nhận tin nhắn.',
    internalSubtitle: 'Chọn nền tảng để đội ngũ phối hợp, vận hành trợ lý AI hoặc nhận cảnh báo nội bộ.',
    popularTitle: 'Nền tảng phổ biến',
    recommended: 'Khuyên dùng',
    showMore: 'Hiện thêm nền tảng',
    showLess: 'Thu gọn',
    descriptions: {
      api_chat: 'Nhắn tin văn bản hai chiều qua API và webhook HTTPS (chỉ nhân viên trả lời)',
      zalo_personal: 'Quét mã QR để kết nối tài khoản Zalo cá nhân với hệ thống',
      facebook: 'Tự động trả lời tin nhắn Messenger & bình luận của Fanpage',
      instagram: 'Tự động trả lời tin nhắn của tài khoản Instagram Business',
      pancake: 'Đồng bộ bán hàng đa kênh từ Facebook, TikTok, Shopee',
      telegram: 'Bot trò chuyện trong nhóm làm việc hoặc nhắn riêng 1-1',
      discord: 'Tích hợp bot cho máy chủ Discord và các kênh thảo luận',
      slack: 'Tích hợp bot cho không gian làm việc Slack qua Socket Mode',
      feishu: 'Tích hợp bot cho ứng dụng doanh nghiệp Feishu / Lark',
      zalo_oa: 'Hỗ trợ qua Zalo Official Account chính thức bằng webhook',
      zalo_bot: 'Bot trên Zalo Platform bằng polling hoặc webhook',
    },
  },
  form: {
    teamSection: 'Nhóm & trợ lý AI phụ trách',
    platformSection: 'Kết nối nền tảng',
    advancedSettings: 'Cài đặt nâng cao (chính sách, giới hạn & quyền riêng tư)',
    displayName: 'Tên kênh',
    displayNameHint: 'Tên dễ nhớ hiện trong danh sách và trang chi tiết kênh.',
    displayNamePlaceholder: 'Fanpage khách hàng / Bot Telegram',
    customSlug: 'Tự đặt mã định danh (slug)',
    hideSlug: 'Ẩn mã định danh',
    key: 'Slug',
    keyPlaceholder: 'sales-telegram-bot',
    keyHint: 'Mã duy nhất dùng để nhận biết kênh chat. Có thể sửa khi tạo, sau khi lưu thì chỉ đọc.',
    agent: 'Trợ lý AI',
    selectAgent: 'Chọn trợ lý AI',
    agentHint: 'Trợ lý AI này sẽ xử lý tin nhắn đến từ kênh chat được kết nối.',
    enabled: 'Bật',
  },
  errors: {
    required: 'Bắt buộc',
    slug: 'Chỉ dùng chữ thường không dấu, số và dấu gạch nối',
    requiredFields: 'Bắt buộc: {{fields}}',
    zaloBotWebhookUrlRequired: 'Chế độ webhook cần một URL Webhook HTTPS công khai.',
  },
  verification: {
    verify: 'Xác minh kết nối',
    verifying: 'Đang xác minh...',
    successful: 'Đã xác minh kết nối!',
    instagramSuccessful: 'Đã xác minh tài khoản Instagram Professional',
    failed: 'Xác minh không thành công',
    connectedToTenant: ' (Đã kết nối với: {{name}})',
  },
  scopes: {
    title: 'Các quyền API cần có',
    description:
      'Ứng dụng Lark/Feishu của bạn phải được bật các quyền này trong Developer Console. Hãy phát hành phiên bản mới của ứng dụng sau khi thêm quyền.',
    publishReminder:
      'Sau khi thêm quyền, hãy đặt Contact Range thành "All members" và phát hành phiên bản mới của ứng dụng để thay đổi có hiệu lực.',
  },
  zaloPersonal: {
    createLabel: 'Tạo & xác thực',
    formBanner: 'Sau khi tạo, bạn sẽ đăng nhập bằng mã QR và chọn những người dùng được phép.',
    signedIn: 'Đăng nhập thành công! Đang tải danh bạ...',
  },
}

export default texts
