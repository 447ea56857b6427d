export type FrameTexts = typeof FRAME_TEXTS.en

export const FRAME_TEXTS = {
  en: {
    title: 'Customer support',
    ready: 'Online',
    loading: 'Connecting…',
    error: 'Reconnecting',
    errorBanner: 'Could not connect. Please try again.',
    send: 'Send message',
    retry: 'Retry',
    close: 'Minimize chat',
    message: 'Type a message',
    placeholder: 'Write a message…',
    tooLong: 'Message is too long. Please shorten it before sending.',
    emptyTitle: 'Hi there!',
    emptyBody: 'How can we help you today? Send a message to start chatting.',
  },
  vi: {
    title: 'Trò chuyện hỗ trợ',
    ready: 'Đang trực tuyến',
    loading: 'Đang kết nối…',
    error: 'Tạm gián đoạn',
    errorBanner: 'Chưa thể kết nối. Vui lòng thử lại.',
    send: 'Gửi tin nhắn',
    retry: 'Thử lại',
    close: 'Thu nhỏ trò chuyện',
    message: 'Nhập tin nhắn',
    placeholder: 'Nhập tin nhắn…',
    tooLong: 'Tin nhắn hơi dài. Vui lòng rút ngắn nội dung trước khi gửi.',
    emptyTitle: 'Xin chào!',
    emptyBody: 'Bạn cần hỗ trợ điều gì? Hãy nhắn tin để bắt đầu trò chuyện.',
  },
}
