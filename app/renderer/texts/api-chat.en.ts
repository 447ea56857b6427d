/** Instructions for developers who connect their own software to the inbox. */
const texts = {
  operatorOnlyBadge: 'Operator-only',
  operatorOnlyNotice:
    'API Chat currently supports operator replies from Customer Inbox only. AI auto-reply is not enabled on this channel.',
  errors: {
    httpsWebhookRequired:
      'Please enter a valid public HTTPS webhook URL (port 443) without embedded credentials or a # fragment.',
    serverKeyRequired: 'Please generate an API key before saving the channel.',
    signingSecretRequired: 'Please enter or generate a webhook signing secret.',
  },
  credentials: {
    savedOnceTitle: 'New credentials saved',
    savedOnceDesc:
      'Copy and store these values now. For security, they will not be displayed again once you leave this page.',
    dismiss: 'Dismiss notice',
    serverKeyLabel: 'Inbound API Key',
    serverKeyHelp:
      "For your company's backend only, which sends customer messages into Tavelmir with it. Never put it into browser code, page scripts or logs.",
    copyServerKey: 'Copy API key',
    regenerate: 'Regenerate',
    discard: 'Discard change',
    oneTimeWarning: 'This API key is shown only once. Only its SHA-256 hash is stored on the server.',
    rotateServerKey: 'Generate new API key',
    generateServerKey: 'Generate API key',
    keepExistingKeyHint: 'Leave unchanged to keep using the saved API key.',
    signingSecretLabel: 'Webhook Signing Secret',
    signingSecretHelp:
      'Minimum 32 characters. Store the exact raw string (including prefix) to verify outbound reply webhooks from Tavelmir; do not hex-decode.',
    signingSecretPlaceholder: 'Enter a signing secret (min 32 chars) or click Generate',
    signingSecretKeepPlaceholder: 'Leave blank to keep existing signing secret',
    copySigningSecret: 'Copy webhook signing secret',
    generate: 'Generate',
    signingSecretWriteOnlyHint: 'Write-only secret stored encrypted; it cannot be read back after saving.',
  },
  summary: {
    title: 'API Chat channel created',
    warning:
      'Copy the inbound API URL and credentials below now. The API key and signing secret will not be shown again after you close this dialog.',
    done: 'Done & open channel',
  },
  integration: {
    title: 'API Chat integration guide & details',
    description:
      'Setup steps and technical reference for your backend to send customer text messages into Customer Inbox and receive operator replies via webhook.',
    createTitle: 'API Chat integration guide',
    createDescription:
      'Prepare a public HTTPS (port 443) webhook endpoint and copy the one-time credentials before saving this channel.',
    scopeDetails:
      'Current scope: text-only messages and human operator replies in Customer Inbox (AI auto-reply is off; file uploads, streaming, SSE, and public history APIs are not supported in this phase).',
    copyGuide: 'Copy guide',
    copiedGuide: 'Guide copied',
    copyCode: 'Copy',
    copiedCode: 'Copied',
    stepsTitle: 'Quick setup steps',
    preCreateEndpointTitle: 'Inbound API URL',
    preCreateEndpointNote:
      'The inbound endpoint with the real channel ID (/public/api-chat/{channel_uuid}/messages) is generated right after you save this channel. Do not hardcode a placeholder UUID before saving.',
    inboundUrlLabel: 'Inbound API URL',
    copyInboundUrl: 'Copy inbound API URL',
    inboundUrlHint: 'Send POST requests from your backend authenticated with Authorization: Bearer <RAW_SERVER_KEY>.',
    webhookDeliveryTitle: 'Outbound reply webhook (HTTPS)',
    webhookNotConfigured: 'Not configured',
    webhookDeliveryNote:
      'Operator replies are delivered at-least-once and retried automatically on a fixed interval until your endpoint responds with HTTP 2xx.',
    technicalToggle: 'Technical integration details & code samples (Advanced)',
    deliveryStatesLabel: 'Outbound webhook delivery states:',
    steps: {
      webhookTitle: '1. Prepare a public HTTPS webhook (port 443)',
      webhookDesc:
        'Provide an absolute public https:// endpoint on your backend (port 443, valid TLS cert, no redirects, no localhost, private IPs, userinfo, or # fragments).',
      credentialsTitle: '2. Generate & store one-time credentials on your backend',
      credentialsDesc:
        'Copy the raw server API key once; it belongs on your backend only, never in browser scripts, URLs, browser storage or logs, and Tavelmir stores only its SHA-256 hash. Copy the webhook signing secret too (at least 32 characters) and store it as the raw text with its prefix, not hex-decoded.',
      saveCreateTitle: '3. Save the channel to get the real Inbound API URL',
      saveCreateDesc:
        'The inbound URL containing the real channel UUID is generated only after saving. Enable the channel and confirm runtime readiness before sending live traffic.',
      saveDetailTitle: '3. Enable the channel & configure the Inbound API URL',
      saveDetailDesc:
        'Confirm the channel is enabled and running, then store the Inbound API URL below together with the Server API Key in your backend secret manager.',
      exchangeTitle: '4. Send inbound messages & verify signed webhooks before 2xx',
      exchangeDesc:
        "POST customer text with Authorization: Bearer (retry with the exact same external_message_id and payload on timeout/503). Verify X-Tavelmir-* HMAC-SHA256 over timestamp + '.' + raw body and durably deduplicate by event.id in your DB before returning HTTP 2xx.",
    },
    tabs: { inbound: 'Inbound API', webhook: 'Webhook & HMAC', delivery: 'Retry & Delivery' },
    inboundTab: {
      endpointLabel: 'Endpoint & Authentication',
      authHint:
        'Send POST to the inbound URL with Authorization: Bearer <RAW_SERVER_KEY> and Content-Type: application/json. This is a server-to-server API called only from your backend; do not use dashboard tokens or the signing secret.',
      payloadTitle: 'Required JSON payload (4 text fields)',
      payloadNote:
        'All 4 fields are required non-blank strings; external_message_id must be unique across the entire channel; unknown JSON fields are rejected.',
      curlTitle: 'Backend request example (curl)',
      sampleMessage: 'I need help checking a sample order',
      responseTitle: 'Response & duplicate retry rules',
      idempotencyNote:
        'Success returns HTTP 200 with {"id":"<internal-message-uuid>","duplicate":false}. When retrying after a timeout or 503, send the exact same external_message_id, external_conversation_id, external_sender_id, and content (returns 200 with duplicate: true). Reusing an ID with a different payload returns 409 Conflict.',
    },
    webhookTab: {
      payloadTitle: 'Outbound operator reply payload',
      sampleReply: 'An operator is checking your sample order',
      headersTitle: 'Signed request headers',
      headerEventId:
        'X-Tavelmir-Event-ID: delivery UUID matching body.id (not part of the HMAC input, so you must verify event.id === X-Tavelmir-Event-ID after signature verification).',
      headerTimestamp:
        'X-Tavelmir-Timestamp: decimal Unix timestamp in seconds for the current delivery attempt; each retry receives a new timestamp.',
      headerSignature: 'X-Tavelmir-Signature: sha256= followed by 64 lowercase hex characters.',
      canonicalTitle: 'Exact canonical HMAC-SHA256 formula',
      canonicalNote:
        "Use the raw UTF-8 signing secret (prefix included, never hex-decoded) for HMAC-SHA256 over the UTF-8 timestamp and '.', followed by the raw body bytes before JSON parsing. Enforce clock-skew bounds and compare in constant time with timingSafeEqual.",
      verifierTitle: 'Verification example (Node.js, node:crypto)',
      dedupeTitle: 'Durable deduplication before returning HTTP 2xx',
      dedupeNote:
        'After verifying the signature and event.id, persist unique key (channel, event.id) and enqueue downstream work inside a database transaction before returning 2xx. Never use timestamp as a dedupe key, never dedupe only in memory, and never ACK before committing to your database.',
    },
    deliveryTab: {
      httpsTitle: 'HTTPS & network security requirements',
      httpsNote:
        'webhook_url must be a public https:// URL on default port or :443 with a valid TLS certificate, no userinfo, no # fragment, no redirects, and no localhost, private, link-local, or metadata IP addresses.',
      retryTitle: 'Retry behavior (At-least-once)',
      retryNote:
        'Any HTTP 2xx counts as ACK. Redirects are not followed and do not count as success. Network errors, timeouts, 3xx, 4xx, and 5xx are retried on a fixed interval up to the configured max attempts before marking failed. Each retry generates a fresh timestamp and signature while keeping the same event.id and body.',
      lookupTitle: 'Look up a single webhook delivery',
      lookupNote:
        'Call GET on the deliveries endpoint with id=<EVENT_UUID> (outbound webhook event UUID) and the same Authorization: Bearer <RAW_SERVER_KEY> header. Returns HTTP 200 with {"id":"<event-uuid>","status":"pending","attempts":1,"http_status":503}.',
      scopeTitle: 'Scope & operational notes',
      scopeNote:
        'API Chat is text-only and operator-only (ai_auto_reply is always disabled). Uploads, streaming, SSE, and public history APIs are not supported; when retries exhaust, reconcile before resending so operators do not duplicate replies.',
    },
    guideDoc: {
      title: 'Tavelmir Integration Guide — API Chat',
      scopeHeading: 'Integration scope',
      channelHeading: 'Channel endpoints (public IDs only, no secrets included)',
      channelIdLabel: 'Channel UUID (public)',
      inboundUrlLabel: 'Inbound API URL',
      deliveriesUrlLabel: 'Delivery Lookup URL',
      webhookUrlLabel: 'Partner Webhook URL (HTTPS)',
      pendingChannelNote:
        'Channel not saved yet: replace <CHANNEL_UUID> and $TAVELMIR_BASE_URL with the actual URL shown immediately after saving the channel.',
      credentialsHeading: 'Credentials (store in backend secret manager)',
      credentialsNote: `- Server API key (ak_...): shown once when generated or rotated. Send it only in the Authorization: Bearer header from your backend, never from browser scripts, widgets, URLs, browser storage or logs. Tavelmir stores only its SHA-256 hash.
- Webhook signing secret (at least 32 characters, such as tmsig_...): write-only. Keep the exact raw UTF-8 text, prefix included, for HMAC verification; do not hex-decode it.`,
      httpsHeading: 'Partner HTTPS webhook requirements',
      httpsRules: `- Public https:// URL on default port or :443 with a valid TLS certificate.
- No localhost, private/LAN, link-local, or metadata IPs; no userinfo, # fragment, or redirects.`,
      inboundHeading: '1. Send customer messages to Tavelmir (Inbound API)',
      inboundRules: `- Send POST with Authorization: Bearer $API_CHAT_SERVER_KEY and Content-Type: application/json.
- All 4 non-blank string fields are required: external_conversation_id, external_message_id (unique per channel), external_sender_id, content.
- HTTP 200 response: {"id":"<internal-message-uuid>","duplicate":false}.
- On timeout or 503 retry, send the exact same external_message_id and payload (returns 200 with duplicate: true). Reusing an ID with a different payload returns 409 Conflict.`,
      webhookHeading: '2. Receive operator replies & verify webhook signatures',
      webhookRules: `- Tavelmir sends POST JSON to webhook_url with headers:
  - X-Tavelmir-Event-ID: delivery UUID, must match body.id.
  - X-Tavelmir-Timestamp: decimal Unix seconds for the current attempt.
  - X-Tavelmir-Signature: sha256=<64 lowercase hex chars>.
- Compute HMAC-SHA256 over UTF8(timestamp + '.') concatenated with raw HTTP body bytes before JSON parsing. Enforce clock skew bounds and assert X-Tavelmir-Event-ID === body.id after signature verification.`,
      dedupeHeading: '3. Durable deduplication before returning HTTP 2xx',
      dedupeRules: `- After verification, persist unique key (channel, event.id) and downstream processing in the same DB transaction before returning HTTP 2xx.
- If event.id already exists with a matching payload, skip side effects and return 2xx. Never use timestamp as dedupe key and never ACK before DB commit.`,
      retryHeading: '4. Retry policy & delivery status lookup',
      retryRules: `- At-least-once delivery. Any HTTP 2xx is ACK; redirects are not followed; network/timeout/3xx/4xx/5xx retry on a fixed interval up to max attempts before marking failed.
- Look up a single delivery (returns {id, status: pending|delivered|failed, attempts, http_status}):`,
    },
  },
  deliveryStatus: { pending: 'Pending delivery', delivered: 'Delivered', failed: 'Delivery failed' },
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'api-chat': typeof texts
  }
}
