const policies = { open: 'Open (accept all)', allowlist: 'Allowlist only', disabled: 'Disabled' }
const directPolicy = { label: 'DM Policy', options: { pairing: 'Pairing (require code)', ...policies } }
const groupPolicy = { label: 'Group Policy', options: { pairing: 'Pairing (require approval)', ...policies } }
const mentionMode = {
  label: 'Group Response Behavior',
  options: {
    strict: 'Default (follow @mention setting)',
    yield: 'Multi-bot (respond unless another bot is @mentioned)',
  },
}
const needsMention = { label: 'Require @mention in groups' }
const followsMentionMode = { ...needsMention, disabledHint: 'Multi-bot mode always listens to all messages' }
const historyLimit = {
  label: 'Group History Limit',
  help: 'Max pending group messages for context (0 = disabled)',
}
const reactions = { label: 'Reaction Level', options: { off: 'Off', minimal: 'Minimal', full: 'Full' } }
const blockReply = {
  label: 'Block Reply',
  options: { inherit: 'Inherit from gateway', true: 'Enabled', false: 'Disabled' },
}
const blockReplyToTools = { ...blockReply, help: 'Deliver intermediate text during tool iterations' }
const allowedUsers = { label: 'Allowed Users' }
const mediaSize = { label: 'Max Media Size (MB)' }
const connectionMode = { label: 'Connection Mode' }
const inherit = 'Inherit (channel default)'
const yesOrNo = { inherit, true: 'Yes', false: 'No' }

/** The fields of every channel type, grouped by the type and the stored key. */
const texts = {
  webchat: {
    greeting: { label: 'Greeting' },
    primary_color: { label: 'Chat color', placeholder: '#2457b8' },
    allowed_origins: {
      label: 'Allowed websites',
      help: 'Enter one website per line, including https:// and the domain. Wildcards and paths are not allowed.',
    },
  },
  api_chat: {
    webhook_url: {
      label: 'Webhook URL (HTTPS)',
      help: 'Public HTTPS endpoint that receives outbound operator replies.',
      placeholder: 'https://api.your-company.example/webhooks/tavelmir',
    },
  },
  telegram: {
    token: { label: 'Bot Token', help: 'From @BotFather', placeholder: '123456:ABC-DEF…' },
    api_server: {
      label: 'API Server URL',
      help: 'Custom Telegram Bot API server for large file uploads (up to 2GB). Leave empty for default.',
      placeholder: 'http://localhost:8081',
    },
    proxy: {
      label: 'HTTP Proxy',
      help: 'Route bot traffic through an HTTP proxy',
      placeholder: 'http://proxy.example:8080',
    },
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    mention_mode: { ...mentionMode, help: 'How the bot decides when to respond in groups with multiple bots.' },
    require_mention: followsMentionMode,
    history_limit: historyLimit,
    dm_stream: { label: 'DM Streaming', help: 'Stream response progressively in DMs' },
    group_stream: { label: 'Group Streaming', help: 'Stream response progressively in groups' },
    draft_transport: {
      label: 'Draft Preview',
      help: 'Use stealth draft preview for answer stream in DMs — no notification per edit (requires DM Streaming)',
    },
    reasoning_stream: {
      label: 'Show Reasoning',
      help: 'Display AI thinking as a separate message before the answer (requires streaming)',
    },
    reaction_level: reactions,
    media_max_mb: {
      ...mediaSize,
      help: 'Default: 20 MB (cloud API). Increase when using local Bot API server.',
    },
    link_preview: { label: 'Link Preview' },
    allow_from: { ...allowedUsers, help: 'User IDs or @usernames, one per line or comma-separated' },
    block_reply: blockReplyToTools,
  },
  discord: {
    token: { label: 'Bot Token', placeholder: 'Discord bot token' },
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    require_mention: needsMention,
    history_limit: historyLimit,
    allow_from: { ...allowedUsers, help: 'Discord user IDs' },
    block_reply: blockReplyToTools,
  },
  facebook: {
    page_id: { label: 'Page ID', help: 'Numeric Page ID' },
    page_access_token: {
      label: 'Page Access Token',
      help: 'Page-level token from Meta Developer App → Messenger → Settings',
    },
    app_secret: { label: 'App Secret', help: 'App Secret from Meta Developer App → App Settings → Basic' },
    features: {
      comment_reply: { label: 'Auto Comment Reply' },
      messenger_auto_reply: { label: 'Messenger Auto-Reply' },
      first_inbox: {
        label: 'First Inbox Message',
        help: 'Send a one-time DM to commenters after the first comment response',
      },
    },
    first_inbox_message: { label: 'First Inbox Message Body' },
    allow_from: allowedUsers,
    block_reply: blockReply,
  },
  instagram: {
    app_id: {
      label: 'App ID',
      help: 'Instagram App ID from Meta App Dashboard → Instagram → API setup with Instagram login',
    },
    app_secret: { label: 'App Secret', help: 'App Secret from the Meta App owned by your organization' },
    access_token: {
      label: 'Instagram Access Token',
      help: 'Access token generated for the Instagram Professional account in Meta App Dashboard',
    },
    dm_policy: {
      ...directPolicy,
      help: 'Instagram users must initiate the conversation before the channel can reply',
    },
    media_max_mb: {
      ...mediaSize,
      help: 'Instagram limits images to 8 MB and audio, video, or PDF files to 25 MB',
    },
    allow_from: {
      ...allowedUsers,
      help: 'Instagram-scoped sender IDs; empty accepts all users who message the account',
    },
    block_reply: blockReply,
  },
  slack: {
    bot_token: {
      label: 'Bot Token',
      help: "Bot User OAuth Token from your Slack app's OAuth & Permissions page",
      placeholder: 'xoxb-…',
    },
    app_token: {
      label: 'App-Level Token',
      help: 'App-Level Token with connections:write scope (required for Socket Mode)',
      placeholder: 'xapp-…',
    },
    user_token: {
      label: 'User Token (Optional)',
      help: 'Optional: User OAuth Token for custom bot identity. Leave empty to use default bot identity.',
      placeholder: 'xoxp-…',
    },
    dm_policy: { ...directPolicy, help: 'How to handle direct messages from unknown users' },
    group_policy: { ...groupPolicy, help: 'How to handle messages from channels/groups' },
    require_mention: {
      ...needsMention,
      help: 'Bot only responds when explicitly @mentioned in channels (recommended)',
    },
    history_limit: historyLimit,
    dm_stream: { label: 'DM Streaming', help: 'Stream response progressively in DMs' },
    group_stream: { label: 'Group Streaming', help: 'Stream response progressively in groups' },
    native_stream: {
      label: 'Native Streaming (Agents & AI Apps)',
      help: "Use Slack's ChatStreamer API for native streaming. Falls back to edit-in-place if unavailable.",
    },
    debounce_delay: {
      label: 'Debounce Delay (ms)',
      help: 'Milliseconds to wait before dispatching rapid messages. Set 0 to disable.',
    },
    thread_ttl: {
      label: 'Thread Participation TTL (hours)',
      help: 'Hours before bot stops auto-replying in threads it participated in. 0 = always require @mention.',
    },
    reaction_level: { ...reactions, help: 'Show emoji reactions on user messages during agent processing' },
    allow_from: {
      ...allowedUsers,
      help: 'Slack user IDs (U...) allowed to interact; empty = no allowlist filter',
    },
    block_reply: blockReplyToTools,
  },
  feishu: {
    app_id: { label: 'App ID', placeholder: 'cli_xxxxx' },
    app_secret: { label: 'App Secret' },
    encrypt_key: { label: 'Encrypt Key', help: 'For webhook mode' },
    verification_token: { label: 'Verification Token', help: 'For webhook mode' },
    domain: { label: 'Domain', options: { lark: 'Lark (Global)', feishu: 'Feishu (China)' } },
    connection_mode: {
      ...connectionMode,
      help: 'WebSocket needs no public IP — outbound connection only',
      options: { websocket: 'WebSocket (recommended)', webhook: 'Webhook' },
    },
    webhook_port: { label: 'Webhook Port', help: '0 = share main gateway port (recommended)' },
    webhook_path: { label: 'Webhook Path', help: 'Path on main server for Lark events' },
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    require_mention: needsMention,
    topic_session_mode: {
      label: 'Topic Session Mode',
      help: 'Use thread root_id for session isolation',
      options: { disabled: 'Disabled', enabled: 'Enabled' },
    },
    history_limit: historyLimit,
    render_mode: { label: 'Render Mode', options: { auto: 'Auto', raw: 'Raw', card: 'Card' } },
    text_chunk_limit: { label: 'Text Chunk Limit', help: 'Max characters per message' },
    media_max_mb: { ...mediaSize, help: 'Max inbound media download size' },
    reaction_level: { ...reactions, help: 'Typing emoji reaction on user messages while bot is processing' },
    allow_from: { ...allowedUsers, help: 'Lark open_ids (ou_...)' },
    group_allow_from: { label: 'Group Allowed Users', help: 'Separate allowlist for group senders' },
    block_reply: blockReplyToTools,
  },
  zalo_oa: {
    token: { label: 'Bot Token' },
    webhook_secret: { label: 'Webhook Secret' },
    dm_policy: directPolicy,
    webhook_url: { label: 'Webhook URL', placeholder: 'https://...' },
    media_max_mb: mediaSize,
    allow_from: { ...allowedUsers, help: 'Zalo user IDs' },
    block_reply: blockReplyToTools,
  },
  zalo_bot: {
    token: { label: 'Bot Token', help: 'Token from Zalo Bot Platform', placeholder: 'Zalo Bot Platform token' },
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    connection_mode: {
      ...connectionMode,
      help: 'Polling needs no public endpoint. Use Webhook if you want Zalo to push events to your server.',
      options: { polling: 'Polling (default)', webhook: 'Webhook' },
    },
    webhook_url: {
      label: 'Webhook URL',
      help: 'Public HTTPS URL registered with Zalo via setWebhook.',
      placeholder: 'https://your-company.example/zalobot/events',
    },
    webhook_path: {
      label: 'Webhook Path',
      help: 'Local path mounted on the gateway, usually /zalobot/events.',
      placeholder: '/zalobot/events',
    },
    webhook_secret: {
      label: 'Webhook Secret',
      help: 'Secret used to verify the X-Bot-Api-Secret-Token header from Zalo.',
    },
    reaction_level: { ...reactions, help: 'Show a temporary typing status while the bot is processing a reply.' },
    media_max_mb: { ...mediaSize, help: 'Inbound media download limit. Default is 5 MB.' },
    allow_from: { ...allowedUsers, help: 'Zalo user IDs or group IDs' },
    block_reply: blockReplyToTools,
  },
  zalo_personal: {
    dm_policy: directPolicy,
    group_policy: groupPolicy,
    require_mention: needsMention,
    allow_from: { ...allowedUsers, help: 'Zalo user IDs or group IDs' },
    block_reply: blockReplyToTools,
  },
  pancake: {
    api_key: {
      label: 'API Key',
      help: 'Pancake user-level API key, from the account settings of the Pancake web application',
    },
    page_access_token: {
      label: 'Page Access Token',
      help: 'Page-level token from Pancake dashboard → Page Settings',
    },
    webhook_secret: {
      label: 'Webhook Secret',
      help: 'HMAC-SHA256 secret for webhook signature verification. Leave empty to skip verification.',
    },
    page_id: { label: 'Page ID', help: 'Numeric Page ID' },
    webhook_page_id: {
      label: 'Webhook Page ID',
      help: 'Only needed when the native platform page ID in webhooks differs from the Pancake page ID above (rare). Leave empty if both are the same.',
    },
    platform: {
      label: 'Platform',
      help: 'Select the platform this Pancake page serves.',
      options: {
        facebook: 'Facebook',
        instagram: 'Instagram',
        threads: 'Threads (Beta)',
        tiktok: 'TikTok',
        youtube: 'YouTube (Beta)',
        shopee: 'Shopee',
        line: 'Line',
        google: 'Google',
        chat_plugin: 'Chat Plugin',
        lazada: 'Lazada',
        tokopedia: 'Tokopedia',
      },
    },
    tiktok_type: {
      label: 'TikTok Type',
      help: 'Select the TikTok account type for this page',
      options: { livestream: 'Livestream AIO', messaging: 'Business Messaging', shop: 'TikTok Shop' },
    },
    features: {
      inbox_reply: { label: 'Inbox Auto-Reply' },
      comment_reply: { label: 'Auto Comment Reply' },
      private_reply: {
        label: 'Private Reply (Comment → DM)',
        help: 'Send a one-time DM to commenters after the public reply. Facebook/Instagram only. Meta allows DM within 7 days of the comment.',
      },
      auto_react: {
        label: 'Auto-React (Like) Comments',
        help: 'Automatically like Facebook comments. Set webhook_secret for security.',
      },
    },
    private_reply_message: {
      label: 'DM Message',
      help: 'Supports the placeholders commenter_name and post_title. Empty = default English text.',
      placeholder: 'Hi {{commenter_name}}! Thanks for commenting on "{{post_title}}". How can I help?',
    },
    auto_react_options: {
      allow_post_ids: {
        label: 'Auto-React: Allow Post IDs',
        help: 'Only react on these post IDs. Empty = all posts. Deny list overrides.',
      },
      deny_post_ids: { label: 'Auto-React: Deny Post IDs', help: 'Never react on these post IDs.' },
      allow_user_ids: {
        label: 'Auto-React: Allow User IDs',
        help: 'Only react to comments from these user IDs. Empty = all users. Deny list overrides.',
      },
      deny_user_ids: {
        label: 'Auto-React: Deny User IDs',
        help: 'Never react to comments from these user IDs.',
      },
    },
    allow_from: { ...allowedUsers, help: 'Sender IDs to whitelist. Empty = accept all.' },
    block_reply: blockReply,
  },
  override: {
    group_policy: { ...groupPolicy, options: { inherit, ...groupPolicy.options } },
    mention_mode: { ...mentionMode, options: { inherit, ...mentionMode.options } },
    require_mention: { ...followsMentionMode, options: yesOrNo },
    enabled: { label: 'Enabled', options: yesOrNo },
    allow_from: {
      ...allowedUsers,
      help: 'Restrict which users can interact in this group',
      placeholder: 'User IDs, one per line',
    },
    skills: { label: 'Skills Filter', help: 'Limit available skills for this group' },
    tools: { label: 'Tool Allowlist', help: 'Restrict which tools the agent can use in this group' },
    system_prompt: {
      label: 'System Prompt',
      placeholder: 'Additional system prompt for this group...',
    },
  },

  groups: {
    title: 'Group & Topic Overrides',
    hint: 'Override channel defaults per group chat or forum topic. Use "*" as group ID for wildcard defaults.',
    groupLabel: 'Group: {{id}}',
    groupWildcard: '* (wildcard)',
    addGroupPlaceholder: 'Chat ID (e.g. -100123456) or *',
    addGroup: 'Add Group',
    knownGroups: 'Known groups',
    topicOverrides: 'Topic Overrides',
    topicLabel: 'Topic: {{id}}',
    addTopicPlaceholder: 'Topic thread ID',
    addTopic: 'Add Topic',
  },

  team: { label: 'Team', hint: 'Assign this channel to a team.', solo: 'Solo (No Team)' },
  saved: 'Saved',
  editSaved: 'Edit value',
  keepSaved: '(leave blank to keep current)',
  people: 'People',
  allowedUsersPlaceholder: 'One user ID per line or comma-separated',
}

export default texts

declare module '@/foundation/texts/translator' {
  interface TextNamespaces {
    'channel-fields': typeof texts
  }
}
