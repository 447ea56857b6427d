import type { TranslationOf } from '@/foundation/texts/translator'
import type english from './api-chat.en'

const texts: TranslationOf<typeof english> = {
  operatorOnlyBadge: 'Chỉ nhân viên trả lời',
  operatorOnlyNotice:
    'API Chat hiện chỉ hỗ trợ nhân viên trả lời từ Hộp thư khách hàng. Kênh này không bật AI tự động trả lời.',
  errors: {
    httpsWebhookRequired:
      'Vui lòng nhập URL webhook HTTPS công khai hợp lệ (cổng 443), không kèm thông tin đăng nhập hay phần # ở cuối.',
    serverKeyRequired: 'Vui lòng tạo API key trước khi lưu kênh.',
    signingSecretRequired: 'Vui lòng nhập hoặc tạo mã bí mật ký webhook.',
  },
  credentials: {
    savedOnceTitle: 'Đã lưu thông tin xác thực mới',
    savedOnceDesc:
      'Hãy sao chép và cất giữ các giá trị này ngay. Vì lý do bảo mật, chúng sẽ không hiện lại khi bạn rời trang.',
    dismiss: 'Đóng thông báo',
    serverKeyLabel: 'API key gửi vào',
    serverKeyHelp:
      'Chỉ dành cho backend của công ty bạn, để gửi tin nhắn của khách vào Tavelmir. Không bao giờ đặt key này trong mã chạy trên trình duyệt, script của trang hay log.',
    copyServerKey: 'Sao chép API key',
    regenerate: 'Tạo lại',
    discard: 'Bỏ thay đổi',
    oneTimeWarning: 'API key này chỉ hiện một lần. Máy chủ chỉ lưu mã băm SHA-256 của key.',
    rotateServerKey: 'Tạo API key mới',
    generateServerKey: 'Tạo API key',
    keepExistingKeyHint: 'Giữ nguyên để tiếp tục dùng API key đã lưu.',
    signingSecretLabel: 'Mã bí mật ký webhook',
    signingSecretHelp:
      'Tối thiểu 32 ký tự. Lưu đúng chuỗi gốc (gồm cả tiền tố) để kiểm tra webhook trả lời từ Tavelmir; không giải mã hex.',
    signingSecretPlaceholder: 'Nhập mã bí mật (ít nhất 32 ký tự) hoặc bấm Tạo',
    signingSecretKeepPlaceholder: 'Để trống để giữ mã bí mật hiện tại',
    copySigningSecret: 'Sao chép mã bí mật ký webhook',
    generate: 'Tạo',
    signingSecretWriteOnlyHint: 'Mã bí mật được lưu dưới dạng mã hóa; sau khi lưu không đọc lại được.',
  },
  summary: {
    title: 'Đã tạo kênh API Chat',
    warning:
      'Hãy sao chép URL API và thông tin xác thực bên dưới ngay. API key và mã bí mật sẽ không hiện lại sau khi bạn đóng cửa sổ này.',
    done: 'Xong & mở kênh',
  },
  integration: {
    title: 'Hướng dẫn & chi tiết tích hợp API Chat',
    description:
      'Các bước cài đặt và tài liệu kỹ thuật để backend của bạn gửi tin nhắn văn bản của khách vào Hộp thư khách hàng và nhận câu trả lời của nhân viên qua webhook.',
    createTitle: 'Hướng dẫn tích hợp API Chat',
    createDescription:
      'Chuẩn bị một địa chỉ webhook HTTPS công khai (cổng 443) và sao chép thông tin xác thực dùng một lần trước khi lưu kênh.',
    scopeDetails:
      'Phạm vi hiện tại: tin nhắn văn bản và câu trả lời của nhân viên trong Hộp thư khách hàng (AI tự động trả lời đang tắt; giai đoạn này chưa hỗ trợ gửi tệp, streaming, SSE và API lịch sử công khai).',
    copyGuide: 'Sao chép hướng dẫn',
    copiedGuide: 'Đã sao chép',
    copyCode: 'Sao chép',
    copiedCode: 'Đã sao chép',
    stepsTitle: 'Các bước cài đặt nhanh',
    preCreateEndpointTitle: 'URL API gửi vào',
    preCreateEndpointNote:
      'Địa chỉ có ID thật của kênh (/public/api-chat/{channel_uuid}/messages) được tạo ngay sau khi bạn lưu kênh. Đừng ghi sẵn một UUID giả trước khi lưu.',
    inboundUrlLabel: 'URL API gửi vào',
    copyInboundUrl: 'Sao chép URL API gửi vào',
    inboundUrlHint: 'Gửi yêu cầu POST từ backend của bạn, xác thực bằng Authorization: Bearer <RAW_SERVER_KEY>.',
    webhookDeliveryTitle: 'Webhook nhận câu trả lời (HTTPS)',
    webhookNotConfigured: 'Chưa cấu hình',
    webhookDeliveryNote:
      'Câu trả lời của nhân viên được gửi ít nhất một lần và tự động gửi lại theo chu kỳ cố định cho đến khi địa chỉ của bạn trả về HTTP 2xx.',
    technicalToggle: 'Chi tiết kỹ thuật & mã mẫu (nâng cao)',
    deliveryStatesLabel: 'Các trạng thái gửi webhook:',
    steps: {
      webhookTitle: '1. Chuẩn bị webhook HTTPS công khai (cổng 443)',
      webhookDesc:
        'Cung cấp một địa chỉ https:// công khai đầy đủ trên backend của bạn (cổng 443, chứng chỉ TLS hợp lệ, không chuyển hướng, không localhost, IP riêng, thông tin đăng nhập hay phần #).',
      credentialsTitle: '2. Tạo & lưu thông tin xác thực dùng một lần trên backend',
      credentialsDesc:
        'Sao chép API key gốc một lần; key chỉ đặt ở backend, không đặt trong script trình duyệt, URL, bộ nhớ trình duyệt hay log, và Tavelmir chỉ lưu mã băm SHA-256. Sao chép cả mã bí mật ký webhook (ít nhất 32 ký tự) và lưu đúng chuỗi gốc gồm cả tiền tố, không giải mã hex.',
      saveCreateTitle: '3. Lưu kênh để nhận URL API thật',
      saveCreateDesc:
        'URL có UUID thật của kênh chỉ được tạo sau khi lưu. Hãy bật kênh và kiểm tra kênh đã sẵn sàng trước khi gửi dữ liệu thật.',
      saveDetailTitle: '3. Bật kênh & cấu hình URL API',
      saveDetailDesc:
        'Kiểm tra kênh đã bật và đang chạy, rồi lưu URL API bên dưới cùng với API key trong kho bí mật của backend.',
      exchangeTitle: '4. Gửi tin nhắn & kiểm tra chữ ký webhook trước khi trả về 2xx',
      exchangeDesc:
        "Gửi POST nội dung của khách với Authorization: Bearer (khi hết thời gian chờ hoặc gặp 503, gửi lại đúng external_message_id và nội dung cũ). Kiểm tra chữ ký X-Tavelmir-* trên timestamp + '.' + nội dung gốc và chống trùng bền vững theo event.id trong cơ sở dữ liệu trước khi trả về HTTP 2xx.",
    },
    tabs: { inbound: 'API gửi vào', webhook: 'Webhook & HMAC', delivery: 'Gửi lại & trạng thái' },
    inboundTab: {
      endpointLabel: 'Địa chỉ & xác thực',
      authHint:
        'Gửi POST đến URL với Authorization: Bearer <RAW_SERVER_KEY> và Content-Type: application/json. Đây là API giữa hai máy chủ, chỉ gọi từ backend của bạn; không dùng token của trang quản trị hay mã bí mật ký webhook.',
      payloadTitle: 'Nội dung JSON bắt buộc (4 trường văn bản)',
      payloadNote:
        'Cả 4 trường đều là chuỗi bắt buộc, không để trống; external_message_id phải là duy nhất trong toàn kênh; trường JSON lạ sẽ bị từ chối.',
      curlTitle: 'Ví dụ gọi từ backend (curl)',
      sampleMessage: 'Tôi cần kiểm tra một đơn hàng mẫu',
      responseTitle: 'Phản hồi & quy tắc gửi lại',
      idempotencyNote:
        'Thành công trả về HTTP 200 với {"id":"<internal-message-uuid>","duplicate":false}. Khi gửi lại sau khi hết thời gian chờ hoặc gặp 503, hãy gửi đúng external_message_id, external_conversation_id, external_sender_id và content cũ (trả về 200 với duplicate: true). Dùng lại một ID với nội dung khác sẽ trả về 409 Conflict.',
    },
    webhookTab: {
      payloadTitle: 'Nội dung câu trả lời của nhân viên',
      sampleReply: 'Nhân viên đang kiểm tra đơn hàng mẫu của bạn',
      headersTitle: 'Các header của yêu cầu có chữ ký',
      headerEventId:
        'X-Tavelmir-Event-ID: UUID của lần gửi, trùng với body.id (không nằm trong dữ liệu HMAC nên sau khi kiểm tra chữ ký phải kiểm tra event.id === X-Tavelmir-Event-ID).',
      headerTimestamp:
        'X-Tavelmir-Timestamp: thời gian Unix tính bằng giây của lần gửi hiện tại; mỗi lần gửi lại có thời gian mới.',
      headerSignature: 'X-Tavelmir-Signature: sha256= và 64 ký tự hex viết thường.',
      canonicalTitle: 'Công thức HMAC-SHA256 chính xác',
      canonicalNote:
        "Dùng mã bí mật gốc dạng UTF-8 (gồm cả tiền tố, không giải mã hex) để ký timestamp và '.', tiếp theo là các byte gốc của nội dung trước khi đọc JSON. Giới hạn độ lệch đồng hồ và so sánh trong thời gian không đổi bằng timingSafeEqual.",
      verifierTitle: 'Ví dụ kiểm tra chữ ký (Node.js, node:crypto)',
      dedupeTitle: 'Chống trùng bền vững trước khi trả về HTTP 2xx',
      dedupeNote:
        'Sau khi kiểm tra chữ ký và event.id, hãy lưu khóa duy nhất (channel, event.id) và đưa việc xử lý vào hàng đợi trong cùng một giao dịch cơ sở dữ liệu trước khi trả về 2xx. Không dùng timestamp làm khóa chống trùng, không chống trùng chỉ trong bộ nhớ và không xác nhận trước khi ghi xong cơ sở dữ liệu.',
    },
    deliveryTab: {
      httpsTitle: 'Yêu cầu HTTPS & an ninh mạng',
      httpsNote:
        'webhook_url phải là URL https:// công khai ở cổng mặc định hoặc :443, có chứng chỉ TLS hợp lệ, không có thông tin đăng nhập, phần # hay chuyển hướng, và không phải localhost, địa chỉ IP riêng, link-local hay metadata.',
      retryTitle: 'Cách gửi lại (ít nhất một lần)',
      retryNote:
        'Mọi phản hồi HTTP 2xx là đã nhận. Chuyển hướng không được đi theo và không tính là thành công. Lỗi mạng, hết thời gian chờ, 3xx, 4xx và 5xx được gửi lại theo chu kỳ cố định cho đến số lần tối đa rồi đánh dấu thất bại. Mỗi lần gửi lại có timestamp và chữ ký mới, giữ nguyên event.id và nội dung.',
      lookupTitle: 'Tra cứu một lần gửi webhook',
      lookupNote:
        'Gọi GET đến địa chỉ deliveries với id=<EVENT_UUID> (UUID của sự kiện webhook) và cùng header Authorization: Bearer <RAW_SERVER_KEY>. Trả về HTTP 200 với {"id":"<event-uuid>","status":"pending","attempts":1,"http_status":503}.',
      scopeTitle: 'Phạm vi & lưu ý vận hành',
      scopeNote:
        'API Chat chỉ có tin nhắn văn bản và chỉ do nhân viên trả lời (ai_auto_reply luôn tắt). Chưa hỗ trợ gửi tệp, streaming, SSE và API lịch sử công khai; khi đã hết số lần gửi lại, hãy đối soát trước khi gửi tiếp để nhân viên không trả lời trùng.',
    },
    guideDoc: {
      title: 'Hướng dẫn tích hợp Tavelmir — API Chat',
      scopeHeading: 'Phạm vi tích hợp',
      channelHeading: 'Các địa chỉ của kênh (chỉ có ID công khai, không chứa bí mật)',
      channelIdLabel: 'UUID của kênh (công khai)',
      inboundUrlLabel: 'Inbound API URL',
      deliveriesUrlLabel: 'Delivery Lookup URL',
      webhookUrlLabel: 'Partner Webhook URL (HTTPS)',
      pendingChannelNote:
        'Kênh chưa được lưu: hãy thay <CHANNEL_UUID> và $TAVELMIR_BASE_URL bằng URL thật hiện ra ngay sau khi lưu kênh.',
      credentialsHeading: 'Thông tin xác thực (lưu trong kho bí mật của backend)',
      credentialsNote: `- API key của máy chủ (ak_...): chỉ hiện một lần khi tạo hoặc đổi. Chỉ gửi trong header Authorization: Bearer từ backend, không đặt trong script trình duyệt, widget, URL, bộ nhớ trình duyệt hay log. Tavelmir chỉ lưu mã băm SHA-256.
- Mã bí mật ký webhook (ít nhất 32 ký tự, ví dụ tmsig_...): chỉ ghi. Giữ đúng chuỗi UTF-8 gốc, gồm cả tiền tố, để kiểm tra HMAC; không giải mã hex.`,
      httpsHeading: 'Yêu cầu đối với webhook HTTPS của đối tác',
      httpsRules: `- URL https:// công khai ở cổng mặc định hoặc :443, có chứng chỉ TLS hợp lệ.
- Không dùng localhost, IP riêng/LAN, link-local hay metadata; không có thông tin đăng nhập, phần # hay chuyển hướng.`,
      inboundHeading: '1. Gửi tin nhắn của khách đến Tavelmir (Inbound API)',
      inboundRules: `- Gửi POST với Authorization: Bearer $API_CHAT_SERVER_KEY và Content-Type: application/json.
- Bắt buộc đủ 4 trường chuỗi không trống: external_conversation_id, external_message_id (duy nhất trong kênh), external_sender_id, content.
- Phản hồi HTTP 200: {"id":"<internal-message-uuid>","duplicate":false}.
- Khi hết thời gian chờ hoặc gặp 503, gửi lại đúng external_message_id và nội dung cũ (trả về 200 với duplicate: true). Dùng lại một ID với nội dung khác trả về 409 Conflict.`,
      webhookHeading: '2. Nhận câu trả lời của nhân viên & kiểm tra chữ ký webhook',
      webhookRules: `- Tavelmir gửi POST JSON đến webhook_url với các header:
  - X-Tavelmir-Event-ID: UUID của lần gửi, phải trùng với body.id.
  - X-Tavelmir-Timestamp: thời gian Unix tính bằng giây của lần gửi hiện tại.
  - X-Tavelmir-Signature: sha256=<64 ký tự hex viết thường>.
- Tính HMAC-SHA256 trên UTF8(timestamp + '.') nối với các byte gốc của nội dung HTTP trước khi đọc JSON. Giới hạn độ lệch đồng hồ và kiểm tra X-Tavelmir-Event-ID === body.id sau khi kiểm tra chữ ký.`,
      dedupeHeading: '3. Chống trùng bền vững trước khi trả về HTTP 2xx',
      dedupeRules: `- Sau khi kiểm tra, lưu khóa duy nhất (channel, event.id) và việc xử lý trong cùng một giao dịch cơ sở dữ liệu trước khi trả về HTTP 2xx.
- Nếu event.id đã có với cùng nội dung, bỏ qua việc xử lý và trả về 2xx. Không dùng timestamp làm khóa chống trùng và không xác nhận trước khi ghi xong cơ sở dữ liệu.`,
      retryHeading: '4. Chính sách gửi lại & tra cứu trạng thái',
      retryRules: `- Gửi ít nhất một lần. Mọi HTTP 2xx là đã nhận; không đi theo chuyển hướng; lỗi mạng/hết thời gian chờ/3xx/4xx/5xx được gửi lại theo chu kỳ cố định cho đến số lần tối đa rồi đánh dấu thất bại.
- Tra cứu một lần gửi (trả về {id, status: pending|delivered|failed, attempts, http_status}):`,
    },
  },
  deliveryStatus: { pending: 'Đang chờ gửi', delivered: 'Đã gửi', failed: 'Gửi thất bại' },
}

export default texts
