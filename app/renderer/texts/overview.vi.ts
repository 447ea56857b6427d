import type { SameTexts } from '@/foundation/texts/translator'
import type english from './overview.en'

const texts: SameTexts<typeof english> = {
  title: 'Tổng quan',
  description: 'Trợ lý AI, kênh liên lạc và chăm sóc khách hàng ở một nơi',
  lastUpdated: 'Cập nhật lúc {{time}}',
  partlyFailed: 'Chưa tải được hết. Một số thông tin có thể đã cũ.',
  gettingStarted: {
    title: 'Bắt đầu với Tavelmir',
    description: 'Hoàn thành các bước này để dùng trợ lý AI hiệu quả.',
    dismiss: 'Ẩn đi',
    progress: 'Đã xong {{completed}}/{{total}} bước',
    createAgent: {
      title: 'Tạo trợ lý AI',
      description: 'Tạo và thiết lập trợ lý AI đầu tiên cho đội ngũ của bạn.',
      action: 'Tạo trợ lý',
    },
    addKnowledge: {
      title: 'Thêm tài liệu tri thức',
      description: 'Tải lên tài liệu, sản phẩm hoặc hướng dẫn để trợ lý AI học.',
      action: 'Thêm tài liệu',
    },
    connectChannels: {
      title: 'Kết nối kênh liên lạc',
      description: 'Nối trợ lý AI với Facebook, Zalo hoặc khung chat trên web.',
      action: 'Kết nối kênh',
    },
    testChat: {
      title: 'Trò chuyện thử',
      description: 'Nhắn thử để kiểm tra câu trả lời của trợ lý.',
      action: 'Bắt đầu chat',
    },
  },
  attention: {
    title: 'Cần chú ý',
    severity: { critical: 'Nghiêm trọng', warning: 'Cảnh báo', info: 'Thông tin', success: 'Ổn định' },
    database: {
      title: 'Cơ sở dữ liệu gặp sự cố',
      description: 'Trạng thái cơ sở dữ liệu: {{status}}',
      action: 'Xem cấu hình',
    },
    channels: {
      title: 'Có kênh cần chú ý',
      description: 'Một hoặc nhiều kênh đang không ổn định.',
      action: 'Mở Kênh',
    },
    cron: { title: 'Có tác vụ định kỳ cần chú ý', action: 'Mở Tác vụ định kỳ' },
    quota: { title: 'Có người dùng sắp chạm hạn mức', action: 'Mở Sử dụng' },
    tracesError: {
      title: 'Có yêu cầu gần đây bị lỗi',
      description: 'Mở lịch sử hoạt động để xem nguyên nhân.',
      action: 'Mở Lịch sử',
    },
    tracesRunning: {
      title: 'Có yêu cầu đang chạy',
      description: 'Một số tác vụ gần đây vẫn đang được xử lý.',
      action: 'Mở Lịch sử',
    },
    allGood: {
      title: 'Mọi hệ thống đều ổn định',
      description: 'Không có cảnh báo đáng chú ý trong lần cập nhật gần nhất.',
    },
  },
  statCards: {
    conversations: 'Hội thoại hôm nay',
    users: '{{count}} người dùng',
    pending: 'Đang chờ xử lý',
    unread: '{{count}} tin chưa đọc',
    allClear: 'Đã xử lý hết',
    channels: 'Kênh đã kết nối',
    online: 'trực tuyến',
    cost: 'Chi phí AI hôm nay',
    requests: '{{count}} yêu cầu AI',
    tokens: 'Token hôm nay',
    inOut: '{{input}} vào / {{output}} ra',
    assistants: 'Trợ lý AI hoạt động',
    ready: 'sẵn sàng',
  },
  recentRequests: { viewAll: 'Xem tất cả', unknownName: 'Trợ lý AI' },
  recentActivity: {
    title: 'Hoạt động & hội thoại gần đây',
    empty: 'Chưa có hoạt động nào gần đây',
    emptyHint: 'Hội thoại của khách hàng và trợ lý sẽ xuất hiện ở đây.',
    customer: 'Khách hàng',
    resolved: 'Đã xử lý',
    needsHelp: 'Cần hỗ trợ',
    responding: 'Đang trả lời...',
  },
  systemHealth: {
    channels: 'Kênh khách hàng',
    manage: 'Quản lý',
    noChannels: 'Chưa kết nối kênh nào.',
    connect: 'Kết nối một kênh',
    channelsActive: '{{active}}/{{total}} kênh đang hoạt động',
    moreChannels: '+{{count}} kênh khác',
    operational: 'Hệ thống hoạt động bình thường',
    impaired: 'Hệ thống đang gặp sự cố',
    unknown: 'Chưa rõ tình trạng hệ thống',
    uptime: 'Thời gian hoạt động',
    diagnostics: 'Chẩn đoán',
  },
  aiWorkforce: {
    title: 'Đội ngũ AI',
    view: 'Xem trợ lý',
    empty: 'Chưa có trợ lý AI nào',
    create: 'Tạo trợ lý đầu tiên',
    active: '{{active}}/{{total}} trợ lý sẵn sàng',
    ready: 'Sẵn sàng',
    idle: 'Đang nghỉ',
  },
}

export default texts
