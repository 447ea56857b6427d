import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './v3-capabilities.en'

const texts: TranslationOf<typeof english> = {
  title: 'Năng lực nâng cao của trợ lý AI',
  subtitle: 'Những hệ thống cốt lõi tạo nên trí tuệ của trợ lý AI',
  alwaysOn: 'Mọi năng lực luôn được bật trong chế độ xử lý mới.',
  tabs: {
    pipeline: 'Quy trình xử lý',
    memory: 'Bộ nhớ',
    knowledge: 'Tài liệu & Tri thức',
    orchestration: 'Điều phối',
  },
  pipeline: {
    title: 'Chế độ xử lý 8 bước',
    description: 'Mỗi tin nhắn đi qua 8 bước có cấu trúc trong 3 giai đoạn.',
    setup: 'Chuẩn bị',
    setupText:
      'Lượt chạy bắt đầu bằng việc bổ sung ngữ cảnh: cài đặt của trợ lý, thông tin tổ chức, lịch sử của người dùng và những điều được nhớ lại từ các cuộc trò chuyện trước.',
    loop: 'Vòng lặp',
    loopNote: 'Lặp lại cho đến khi xong việc hoặc đạt số vòng tối đa.',
    steps: {
      think: { label: 'Suy nghĩ', description: 'Dịch vụ AI suy luận với đầy đủ ngữ cảnh' },
      prune: { label: 'Tối ưu', description: 'Tự động nén và tối ưu cuộc trò chuyện' },
      tools: { label: 'Công cụ', description: 'Chạy các công cụ mà dịch vụ AI yêu cầu' },
      observe: { label: 'Quan sát', description: 'Ghi nhận và kiểm tra kết quả' },
      checkpoint: { label: 'Điểm lưu', description: 'Lưu trạng thái trung gian' },
    },
    finalize: 'Hoàn tất',
    finalizeText: 'Lượt chạy kết thúc bằng việc lưu chi tiết, kích hoạt củng cố bộ nhớ và khép lại cuộc trò chuyện.',
  },
  memory: {
    title: 'Hệ thống bộ nhớ 3 tầng',
    description: 'Bộ nhớ lớn dần, từ cuộc trò chuyện đến tri thức dài hạn.',
    working: {
      title: 'L0 Bộ nhớ làm việc',
      text: 'Lịch sử trò chuyện được nén tự động. Khi lịch sử dài ra, dịch vụ AI tóm tắt các tin nhắn cũ trước khi nén.',
    },
    episodic: {
      title: 'L1 Bộ nhớ sự kiện',
      text: 'Mỗi lượt trò chuyện để lại một bản tóm tắt. Những điểm chính được đưa vào hướng dẫn của trợ lý khi có liên quan.',
    },
    longTerm: {
      title: 'L2 Bộ nhớ dài hạn',
      text: 'Bản đồ tri thức về các thực thể và mối quan hệ, do dịch vụ AI trích xuất và gom lại thành tài liệu dài hạn có thể tìm kiếm.',
    },
    note: 'Khi một cuộc trò chuyện kết thúc, hệ thống lưu bản tóm tắt và cập nhật bộ nhớ dài hạn.',
  },
  knowledge: {
    platform: {
      title: 'Nền tảng tri thức và tài liệu',
      text: 'Tài liệu được sắp xếp, tìm đúng phạm vi và xử lý tự động để câu trả lời chính xác.',
    },
    synthesis: {
      title: 'Tổng hợp tri thức',
      text: 'Khi các cuộc trò chuyện tích lũy, dịch vụ AI chắt lọc những điều cần nhớ lâu dài, như sở thích của người dùng và các quyết định quan trọng, thành tài liệu có thể tìm kiếm.',
    },
  },
  orchestration: {
    delegation: {
      title: 'Giao việc giữa các trợ lý AI',
      text: 'Trợ lý có thể giao việc cho các trợ lý được liên kết, sau khi kiểm tra quyền, rồi chờ kết quả hoặc nhận thông báo khi việc hoàn thành.',
    },
    optimization: {
      title: 'Tự tối ưu',
      text: 'Việc dùng công cụ và tài liệu được theo dõi hằng tuần để nhận ra thói quen và gợi ý cài đặt tốt hơn cho trợ lý.',
    },
  },
}

export default texts
