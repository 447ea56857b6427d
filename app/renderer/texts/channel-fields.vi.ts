import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './channel-fields.en'

const policies = { open: 'Mở (nhận tất cả)', allowlist: 'Chỉ danh sách cho phép', disabled: 'Tắt' }
const directPolicy = { label: 'Chính sách tin nhắn riêng', options: { pairing: 'Ghép nối (cần mã)', ...policies } }
const groupPolicy = { label: 'Chính sách nhóm', options: { pairing: 'Ghép nối (cần phê duyệt)', ...policies } }
const mentionMode = {
  label: 'Cách phản hồi trong nhóm',
  options: {
    strict: 'Mặc định (theo cài đặt @nhắc tên)',
    yield: 'Nhiều bot (phản hồi trừ khi bot khác được @nhắc tên)',
  },
}
const needsMention = { label: 'Cần @nhắc tên trong nhóm' }
const followsMentionMode = { ...needsMention, disabledHint: 'Chế độ nhiều bot luôn nghe mọi tin nhắn' }
const historyLimit = {
  label: 'Giới hạn lịch sử nhóm',
  help: 'Số tin nhắn nhóm đang chờ tối đa được dùng làm ngữ cảnh (0 = tắt)',
}
const reactions = { label: 'Mức độ bày tỏ cảm xúc', options: { off: 'Tắt', minimal: 'Tối thiểu', full: 'Đầy đủ' } }
const blockReply = {
  label: 'Trả lời theo khối',
  options: { inherit: 'Theo cài đặt của gateway', true: 'Bật', false: 'Tắt' },
}
const blockReplyToTools = { ...blockReply, help: 'Gửi nội dung trung gian trong khi trợ lý AI đang dùng công cụ' }
const allowedUsers = { label: 'Người dùng được phép' }
const mediaSize = { label: 'Dung lượng tệp tối đa (MB)' }
const connectionMode = { label: 'Chế độ kết nối' }
const inherit = 'Kế thừa (mặc định của kênh)'
const yesOrNo = { inherit, true: 'Có', false: 'Không' }

const texts: TranslationOf<typeof english> = {
  webchat: {
    greeting: { label: 'Lời chào' },
    primary_color: { label: 'Màu khung chat', placeholder: '#2457b8' },
    allowed_origins: {
      label: 'Website được phép',
      help: 'Mỗi dòng nhập một website, gồm https:// và tên miền. Không dùng ký tự đại diện hay đường dẫn.',
    },
  },
  api_chat: {
    webhook_url: {
      label: 'URL Webhook (HTTPS)',
      help: 'Địa chỉ HTTPS công khai nhận câu trả lời của nhân viên.',
      placeholder: 'https://api.cong-ty-ban.example/webhooks/tavelmir',
    },
  },
  telegram: {
    token: { label: 'Bot Token', help: 'Lấy từ @BotFather', placeholder: '123456:ABC-DEF…' },
    api_server: {
      label: 'URL máy chủ API',
      help: 'Máy chủ Telegram Bot API riêng để gửi tệp lớn. Để trống để dùng mặc định.',
      placeholder: 'http://localhost:8081',
    },
    proxy: {
      label: 'Proxy HTTP',
      help: 'Chuyển lưu lượng của bot qua một proxy HTTP',
      placeholder: 'http://proxy.example:8080',
    },
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    mention_mode: { ...mentionMode, help: 'Cách bot quyết định khi nào phản hồi trong nhóm có nhiều bot.' },
    require_mention: followsMentionMode,
    history_limit: historyLimit,
    dm_stream: { label: 'Trả lời dần trong tin nhắn riêng', help: 'Hiện dần câu trả lời trong tin nhắn riêng' },
    group_stream: { label: 'Trả lời dần trong nhóm', help: 'Hiện dần câu trả lời trong nhóm' },
    draft_transport: {
      label: 'Xem trước bản nháp',
      help: 'Hiện dần câu trả lời dưới dạng bản nháp trong tin nhắn riêng, không thông báo mỗi lần sửa (cần bật trả lời dần trong tin nhắn riêng)',
    },
    reasoning_stream: { label: 'Hiện suy luận', help: 'Hiện quá trình suy nghĩ của AI trước câu trả lời' },
    reaction_level: reactions,
    media_max_mb: {
      ...mediaSize,
      help: 'Mặc định: 20 MB (API đám mây). Tăng lên khi dùng máy chủ Bot API riêng.',
    },
    link_preview: { label: 'Xem trước liên kết' },
    allow_from: {
      ...allowedUsers,
      help: 'ID người dùng hoặc @tên người dùng, mỗi dòng một mục hoặc cách nhau bằng dấu phẩy',
    },
    block_reply: blockReplyToTools,
  },
  discord: {
    token: { label: 'Bot Token', placeholder: 'Token của bot Discord' },
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    require_mention: needsMention,
    history_limit: historyLimit,
    allow_from: { ...allowedUsers, help: 'ID người dùng Discord' },
    block_reply: blockReplyToTools,
  },
  facebook: {
    page_id: { label: 'Page ID', help: 'ID dạng số của Trang, xem trong mục Giới thiệu của Trang' },
    page_access_token: {
      label: 'Page Access Token',
      help: 'Token của Trang, lấy trong Meta Developer App → Messenger → Settings',
    },
    app_secret: { label: 'App Secret', help: 'App Secret lấy trong Meta Developer App → App Settings → Basic' },
    features: {
      comment_reply: { label: 'Tự động trả lời bình luận' },
      messenger_auto_reply: { label: 'Tự động trả lời Messenger' },
      first_inbox: {
        label: 'Tin nhắn đầu tiên',
        help: 'Gửi một tin nhắn riêng cho người bình luận sau lần trả lời bình luận đầu tiên',
      },
    },
    first_inbox_message: { label: 'Nội dung tin nhắn đầu tiên' },
    allow_from: allowedUsers,
    block_reply: blockReply,
  },
  instagram: {
    app_id: {
      label: 'App ID',
      help: 'Instagram App ID lấy trong Meta App Dashboard → Instagram → API setup with Instagram login',
    },
    app_secret: { label: 'App Secret', help: 'App Secret của Meta App thuộc tổ chức của bạn' },
    access_token: {
      label: 'Instagram Access Token',
      help: 'Access token tạo cho tài khoản Instagram Professional trong Meta App Dashboard',
    },
    dm_policy: {
      ...directPolicy,
      help: 'Người dùng Instagram phải nhắn trước thì kênh mới trả lời được',
    },
    media_max_mb: {
      ...mediaSize,
      help: 'Instagram giới hạn ảnh ở 8 MB và tệp âm thanh, video hoặc PDF ở 25 MB',
    },
    allow_from: {
      ...allowedUsers,
      help: 'ID người gửi trong phạm vi Instagram; để trống thì nhận mọi người nhắn cho tài khoản',
    },
    block_reply: blockReply,
  },
  slack: {
    bot_token: {
      label: 'Bot Token',
      help: 'Bot User OAuth Token trong trang OAuth & Permissions của ứng dụng Slack',
      placeholder: 'xoxb-…',
    },
    app_token: {
      label: 'Token cấp ứng dụng',
      help: 'App-Level Token có quyền connections:write (bắt buộc cho Socket Mode)',
      placeholder: 'xapp-…',
    },
    user_token: {
      label: 'User Token (tùy chọn)',
      help: 'Dùng khi muốn bot lên tiếng dưới tên một tài khoản cụ thể thay cho tên bot. Lấy trong trang cài đặt của ứng dụng Slack.',
      placeholder: 'xoxp-…',
    },
    dm_policy: { ...directPolicy, help: 'Cách xử lý tin nhắn riêng từ người lạ' },
    group_policy: { ...groupPolicy, help: 'Cách xử lý tin nhắn từ kênh/nhóm' },
    require_mention: {
      ...needsMention,
      help: 'Bot chỉ phản hồi khi được @nhắc tên trong kênh (khuyên dùng)',
    },
    history_limit: historyLimit,
    dm_stream: { label: 'Trả lời dần trong tin nhắn riêng', help: 'Hiện dần câu trả lời trong tin nhắn riêng' },
    group_stream: { label: 'Trả lời dần trong nhóm', help: 'Hiện dần câu trả lời trong nhóm' },
    native_stream: {
      label: 'Trả lời dần kiểu gốc (Agents & AI Apps)',
      help: 'Dùng ChatStreamer API của Slack. Nếu không có, tin nhắn sẽ được sửa dần.',
    },
    debounce_delay: {
      label: 'Thời gian chờ gộp tin (ms)',
      help: 'Số mili giây chờ trước khi xử lý các tin nhắn gửi liên tiếp. Đặt 0 để tắt.',
    },
    thread_ttl: {
      label: 'Thời gian theo dõi chủ đề (giờ)',
      help: 'Số giờ trước khi bot ngừng tự trả lời trong chủ đề đã tham gia. 0 = luôn cần @nhắc tên.',
    },
    reaction_level: {
      ...reactions,
      help: 'Thả biểu tượng cảm xúc vào tin nhắn của người dùng khi trợ lý AI đang xử lý',
    },
    allow_from: {
      ...allowedUsers,
      help: 'ID người dùng Slack (U...) được phép trò chuyện; để trống = không lọc',
    },
    block_reply: blockReplyToTools,
  },
  feishu: {
    app_id: { label: 'App ID', placeholder: 'cli_xxxxx' },
    app_secret: { label: 'App Secret' },
    encrypt_key: { label: 'Khóa mã hóa', help: 'Dành cho chế độ webhook' },
    verification_token: { label: 'Token xác minh', help: 'Dành cho chế độ webhook' },
    domain: { label: 'Miền', options: { lark: 'Lark (toàn cầu)', feishu: 'Feishu (Trung Quốc)' } },
    connection_mode: {
      ...connectionMode,
      help: 'WebSocket không cần IP công khai, chỉ kết nối ra ngoài',
      options: { websocket: 'WebSocket (khuyên dùng)', webhook: 'Webhook' },
    },
    webhook_port: { label: 'Cổng webhook', help: '0 = dùng chung cổng chính của gateway (khuyên dùng)' },
    webhook_path: { label: 'Đường dẫn webhook', help: 'Đường dẫn trên máy chủ chính nhận sự kiện của Lark' },
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    require_mention: needsMention,
    topic_session_mode: {
      label: 'Phiên theo chủ đề',
      help: 'Dùng root_id của chủ đề để tách riêng các phiên',
      options: { disabled: 'Tắt', enabled: 'Bật' },
    },
    history_limit: historyLimit,
    render_mode: { label: 'Cách hiển thị', options: { auto: 'Tự động', raw: 'Văn bản thô', card: 'Thẻ' } },
    text_chunk_limit: { label: 'Độ dài mỗi tin nhắn', help: 'Số ký tự tối đa trong một tin nhắn' },
    media_max_mb: { ...mediaSize, help: 'Dung lượng tệp nhận về tối đa' },
    reaction_level: { ...reactions, help: 'Thả biểu tượng đang gõ vào tin nhắn của người dùng khi bot đang xử lý' },
    allow_from: { ...allowedUsers, help: 'open_id của Lark (ou_...)' },
    group_allow_from: { label: 'Người dùng được phép trong nhóm', help: 'Danh sách riêng cho người gửi trong nhóm' },
    block_reply: blockReplyToTools,
  },
  zalo_oa: {
    token: { label: 'Bot Token' },
    webhook_secret: { label: 'Webhook Secret' },
    dm_policy: directPolicy,
    webhook_url: { label: 'URL Webhook', placeholder: 'https://...' },
    media_max_mb: mediaSize,
    allow_from: { ...allowedUsers, help: 'ID người dùng Zalo' },
    block_reply: blockReplyToTools,
  },
  zalo_bot: {
    token: { label: 'Bot Token', help: 'Token from Zalo Bot Platform', placeholder: 'Token của Zalo Bot Platform' },
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    connection_mode: {
      ...connectionMode,
      help: 'Polling không cần địa chỉ công khai. Chọn Webhook nếu muốn Zalo đẩy sự kiện về máy chủ của bạn.',
      options: { polling: 'Polling (mặc định)', webhook: 'Webhook' },
    },
    webhook_url: {
      label: 'URL Webhook',
      help: 'URL HTTPS công khai đã đăng ký với Zalo bằng setWebhook.',
      placeholder: 'https://cong-ty-ban.example/zalobot/events',
    },
    webhook_path: {
      label: 'Đường dẫn webhook',
      help: 'Đường dẫn trên gateway, thường là /zalobot/events.',
      placeholder: '/zalobot/events',
    },
    webhook_secret: {
      label: 'Webhook Secret',
      help: 'Mã bí mật để kiểm tra header X-Bot-Api-Secret-Token từ Zalo.',
    },
    reaction_level: { ...reactions, help: 'Hiện trạng thái đang gõ trong khi bot xử lý câu trả lời.' },
    media_max_mb: { ...mediaSize, help: 'Giới hạn dung lượng tệp nhận về. Mặc định là 5 MB.' },
    allow_from: { ...allowedUsers, help: 'ID người dùng hoặc ID nhóm Zalo' },
    block_reply: blockReplyToTools,
  },
  zalo_personal: {
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    require_mention: needsMention,
    allow_from: { ...allowedUsers, help: 'ID người dùng hoặc ID nhóm Zalo' },
    block_reply: blockReplyToTools,
  },
  pancake: {
    api_key: {
      label: 'API Key',
      help: 'API key cấp người dùng của Pancake, lấy trong phần cài đặt tài khoản trên ứng dụng web Pancake',
    },
    page_access_token: {
      label: 'Page Access Token',
      help: 'Token của trang, lấy trong Pancake dashboard → Page Settings',
    },
    webhook_secret: {
      label: 'Webhook Secret',
      help: 'Mã bí mật HMAC-SHA256 để kiểm tra chữ ký webhook. Để trống để bỏ qua việc kiểm tra.',
    },
    page_id: { label: 'Page ID', help: 'ID dạng số của trang trên Pancake' },
    webhook_page_id: {
      label: 'Page ID trong webhook',
      help: 'Chỉ cần khi ID trang gốc của nền tảng trong webhook khác với Page ID của Pancake ở trên (hiếm gặp). Để trống nếu hai ID giống nhau.',
    },
    platform: {
      label: 'Nền tảng',
      help: 'Chọn nền tảng mà trang Pancake này phục vụ.',
      options: {
        facebook: 'Facebook',
        instagram: 'Instagram',
        threads: 'Threads (Beta)',
        tiktok: 'TikTok',
        youtube: 'YouTube (Beta)',
        shopee: 'Shopee',
        line: 'Line',
        google: 'Google',
        chat_plugin: 'Chat Plugin (Website)',
        lazada: 'Lazada',
        tokopedia: 'Tokopedia',
      },
    },
    tiktok_type: {
      label: 'Loại tài khoản TikTok',
      help: 'Chọn loại tài khoản TikTok của trang này',
      options: { livestream: 'Livestream AIO', messaging: 'Business Messaging', shop: 'TikTok Shop' },
    },
    features: {
      inbox_reply: { label: 'Tự động trả lời hộp thư' },
      comment_reply: { label: 'Tự động trả lời bình luận' },
      private_reply: {
        label: 'Private Reply (Comment → DM)',
        help: 'Gửi một tin nhắn riêng cho người bình luận sau khi trả lời công khai. Chỉ dành cho Facebook/Instagram. Meta cho phép nhắn trong vòng 7 ngày kể từ bình luận.',
      },
      auto_react: {
        label: 'Tự động thích bình luận',
        help: 'Tự động thích bình luận trên Facebook. Hãy đặt webhook_secret để bảo mật.',
      },
    },
    private_reply_message: {
      label: 'Nội dung tin nhắn riêng',
      help: 'Có thể dùng các biến commenter_name và post_title. Để trống = nội dung mặc định bằng tiếng Anh.',
      placeholder: 'Chào {{commenter_name}}! Cảm ơn bạn đã bình luận về "{{post_title}}". Mình giúp gì được cho bạn?',
    },
    auto_react_options: {
      allow_post_ids: {
        label: 'Tự động thích: chỉ các bài viết',
        help: 'Chỉ thích bình luận ở các ID bài viết này. Để trống = mọi bài viết. Danh sách chặn được ưu tiên.',
      },
      deny_post_ids: {
        label: 'Tự động thích: trừ các bài viết',
        help: 'Không bao giờ thích bình luận ở các ID bài viết này.',
      },
      allow_user_ids: {
        label: 'Tự động thích: chỉ những người',
        help: 'Chỉ thích bình luận của các ID người dùng này. Để trống = mọi người. Danh sách chặn được ưu tiên.',
      },
      deny_user_ids: {
        label: 'Tự động thích: trừ những người',
        help: 'Không bao giờ thích bình luận của các ID người dùng này.',
      },
    },
    allow_from: { ...allowedUsers, help: 'ID người gửi được phép. Để trống = nhận tất cả.' },
    block_reply: blockReply,
  },
  override: {
    group_policy: { ...groupPolicy, options: { inherit, ...groupPolicy.options } },
    mention_mode: { ...mentionMode, options: { inherit, ...mentionMode.options } },
    require_mention: { ...followsMentionMode, options: yesOrNo },
    enabled: { label: 'Bật', options: yesOrNo },
    allow_from: {
      ...allowedUsers,
      help: 'Giới hạn những người được trò chuyện trong nhóm này',
      placeholder: 'Mỗi dòng một ID người dùng',
    },
    skills: { label: 'Lọc kỹ năng', help: 'Giới hạn các kỹ năng dùng được trong nhóm này' },
    tools: { label: 'Công cụ được phép', help: 'Giới hạn các công cụ mà trợ lý AI được dùng trong nhóm này' },
    system_prompt: {
      label: 'System prompt',
      placeholder: 'System prompt bổ sung cho nhóm này...',
    },
  },

  groups: {
    title: 'Cài đặt riêng cho nhóm & chủ đề',
    hint: 'Thay cài đặt mặc định của kênh cho từng nhóm chat hoặc chủ đề. Dùng "*" làm ID nhóm để áp dụng cho mọi nhóm.',
    groupLabel: 'Nhóm: {{id}}',
    groupWildcard: '* (mọi nhóm)',
    addGroupPlaceholder: 'ID chat (ví dụ -100123456) hoặc *',
    addGroup: 'Thêm nhóm',
    knownGroups: 'Các nhóm đã biết',
    topicOverrides: 'Cài đặt riêng cho chủ đề',
    topicLabel: 'Chủ đề: {{id}}',
    addTopicPlaceholder: 'ID chủ đề',
    addTopic: 'Thêm chủ đề',
  },

  team: { label: 'Nhóm', hint: 'Gán kênh này cho một nhóm.', solo: 'Độc lập (không thuộc nhóm nào)' },
  saved: 'Đã lưu',
  editSaved: 'Sửa giá trị',
  keepSaved: '(để trống để giữ giá trị hiện tại)',
  people: 'Mọi người',
  allowedUsersPlaceholder: 'Mỗi dòng một ID người dùng',
}

export default texts
