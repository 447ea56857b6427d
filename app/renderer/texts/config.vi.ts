import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './config.en'

const texts: TranslationOf<typeof english> = {
  retry: 'Thử lại',
  save: 'Lưu',
  saving: 'Đang lưu...',
  toast: { saved: 'Đã lưu cấu hình', saveFailed: 'Không lưu được cấu hình' },
  runtime: {
    conversationSummary: {
      title: 'Tóm tắt hội thoại khách hàng',
      description:
        'Chính sách của tổ chức về việc AI tự động tóm tắt hội thoại trong hộp thư khách hàng. Các tin nhắn mới được tóm tắt dần ở chế độ nền; nút Tóm tắt thủ công và công cụ của trợ lý cũng dùng chung cơ chế này.',
      enabledLabel: 'Bật tự động tóm tắt',
      enabledDescription: 'Khi tắt, việc chạy tự động, nút Tóm tắt thủ công và thao tác tóm tắt của trợ lý đều ngừng.',
      triggerLabel: 'Cách kích hoạt',
      mode: {
        messageCount: {
          title: 'Theo số tin nhắn mới',
          description: 'Tóm tắt khi hội thoại có đủ số tin nhắn mới kể từ lần tóm tắt trước.',
        },
        interval: {
          title: 'Theo thời gian im lặng',
          description: 'Tóm tắt sau khi hội thoại im lặng hết khoảng thời gian đã đặt.',
        },
      },
      messageThreshold: {
        label: 'Ngưỡng tin nhắn',
        description: 'Số tin nhắn đang chờ (1–200) để kích hoạt tóm tắt ở chế độ theo số tin nhắn.',
      },
      intervalMinutes: {
        label: 'Thời gian im lặng (phút)',
        description: 'Số phút không có tin nhắn (5–10.080) trước khi tóm tắt ở chế độ theo thời gian.',
      },
      fullRefreshRounds: {
        label: 'Làm mới toàn bộ sau mỗi N lượt',
        description: 'Sau N lượt tóm tắt dần, tóm tắt lại từ toàn bộ hội thoại gần đây để tránh sai lệch (1–100).',
      },
      dailyBudget: {
        label: 'Hạn mức mỗi ngày',
        description: 'Số bản tóm tắt tối đa của tổ chức trong một ngày (giờ UTC). 0 là không giới hạn.',
      },
      source: {
        tenantOverride: 'Đang dùng chính sách tóm tắt riêng của tổ chức.',
        productDefault: 'Đang dùng chính sách tóm tắt mặc định của sản phẩm.',
      },
      loadFailed: 'Không tải được cài đặt tóm tắt hội thoại.',
      saved: 'Đã lưu cài đặt tóm tắt hội thoại.',
      saveFailed: 'Không lưu được cài đặt tóm tắt hội thoại.',
      validationRange: '{{field}} phải là số nguyên từ {{min}} đến {{max}}.',
    },
  },
}

export default texts
