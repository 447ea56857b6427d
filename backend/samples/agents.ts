import type { Agent } from '@/agents/agent'

/** The agents of a coffee-shop chain that answers its customers on Zalo, Facebook and its web site. */
export function lotusCoffeeAgents(): Agent[] {
  return [
    {
      id: 'agent-care',
      agent_key: 'lotus-care',
      display_name: 'Linh – Customer Care',
      emoji: '🎧',
      is_default: true,
      frontmatter:
        'Answers questions about drinks, opening hours and deliveries, and takes complaints until they are solved.',
      agent_description:
        'A patient customer care assistant of a Vietnamese coffee-shop chain. Answers on Zalo, Facebook and the web site, in Vietnamese or English, whichever the customer writes.',
      custom_instructions:
        'Greet returning customers by name.\nNever promise a delivery time shorter than 30 minutes.\nHand over to a person when somebody mentions an allergy or an injury.',
      budget_monthly_cents: 12000,
      tools_config: CUSTOMER_CARE,
      memory_config: { enabled: true, max_results: 8, dreaming: { enabled: true, threshold: 4 } },
      workspace_sharing: { shared_group: true, shared_users: ['zalo:8801234567890'] },
      other_config: { purpose: 'customer_service', pinned_skills: ['returns-and-refunds', 'zalo-tone-of-voice'] },
      ...made(214, 0.02),
    },
    {
      id: 'agent-orders',
      agent_key: 'order-desk',
      display_name: 'Order Desk',
      emoji: '🧾',
      frontmatter: 'Takes orders, changes them before they are made, and tells where a delivery is.',
      agent_description: 'Takes and follows orders of the coffee shops and confirms each one with its total.',
      custom_instructions: 'Repeat the order and its total before confirming it.',
      budget_monthly_cents: 8000,
      tools_config: { ...CUSTOMER_CARE, allow: [...CUSTOMER_CARE.allow, 'group:orders'] },
      other_config: { purpose: 'customer_service' },
      ...made(190, 0.4),
    },
    {
      id: 'agent-zalo',
      agent_key: 'mai-zalo',
      display_name: 'Mai – Tư vấn Zalo',
      emoji: '🪷',
      frontmatter: 'Tư vấn đồ uống, combo và quà tặng cho khách nhắn qua Zalo.',
      agent_description: 'Nhân viên tư vấn thân thiện, nói ngắn gọn và luôn gợi ý một món phù hợp.',
      tools_config: CUSTOMER_CARE,
      other_config: { purpose: 'customer_service' },
      ...made(122, 1.2, 'user-admin'),
    },
    {
      id: 'agent-club',
      agent_key: 'lotus-club',
      display_name: 'Lotus Club',
      emoji: '🎁',
      frontmatter: 'Explains points and rewards of the loyalty programme and writes to members who have been away.',
      tools_config: CUSTOMER_CARE,
      other_config: { purpose: 'customer_service' },
      ...made(98, 3, 'user-admin'),
    },
    {
      id: 'agent-tables',
      agent_key: 'dat-ban',
      display_name: 'Đặt bàn',
      emoji: '📅',
      frontmatter: 'Nhận đặt bàn và phòng họp cho 12 cửa hàng, nhắc khách trước giờ hẹn.',
      tools_config: CUSTOMER_CARE,
      other_config: { purpose: 'customer_service' },
      ...made(75, 6, 'user-operator'),
    },
    {
      id: 'agent-barista',
      agent_key: 'barista-guide',
      display_name: 'Barista Guide',
      emoji: '☕',
      frontmatter: 'Recipes, machine care and food safety for everybody behind the counter.',
      agent_description: 'A calm trainer for new baristas. Gives steps with amounts and times.',
      budget_monthly_cents: 2500,
      ...internal(),
      ...made(160, 9, 'user-operator'),
    },
    {
      id: 'agent-operations',
      agent_key: 'store-operations',
      display_name: 'Store Operations',
      emoji: '⚙️',
      frontmatter: 'Opens and closes the day, follows checklists of all shops and asks about what is missing.',
      budget_monthly_cents: 6000,
      subagents_config: { maxConcurrent: 4, maxSpawnDepth: 2 },
      context_pruning: { mode: 'cache-ttl', keepLastAssistants: 5 },
      sandbox_config: { mode: 'non-main', memory_mb: 1024 },
      ...internal(),
      ...made(201, 2),
    },
    {
      id: 'agent-content',
      agent_key: 'huong-content',
      display_name: 'Hương – Content',
      emoji: '✍️',
      frontmatter: 'Posts, menu texts and replies to reviews, in the voice of the brand.',
      ...internal(),
      ...made(143, 0.9, 'user-admin'),
    },
    {
      id: 'agent-reports',
      agent_key: 'weekly-report',
      display_name: 'Weekly Report',
      emoji: '📊',
      frontmatter: 'Sales by shop, best sellers and waste, every Monday at eight.',
      ...internal(),
      ...made(88, 4),
    },
    {
      id: 'agent-suppliers',
      agent_key: 'supplier-watch',
      display_name: 'Supplier Watch',
      emoji: '📦',
      frontmatter: 'Compares prices of beans, milk and cups and reminds of orders that run late.',
      ...internal(),
      ...made(0.01, 0.01),
      status: 'summoning',
    },
    {
      id: 'agent-recruiting',
      agent_key: 'recruiting',
      display_name: 'Recruiting',
      emoji: '🧑‍💼',
      agent_description: 'Sorts applications for the shops and arranges first talks.',
      ...internal(),
      ...made(2, 2, 'user-admin'),
      status: 'summon_failed',
    },
    {
      id: 'agent-accounts',
      agent_key: 'ke-toan',
      display_name: 'Kế toán',
      emoji: '🧮',
      frontmatter: 'Đối soát tiền mặt, chuyển khoản và ví điện tử của từng ca.',
      ...internal(),
      ...made(130, 40),
      status: 'inactive',
    },
    {
      id: 'agent-night',
      agent_key: 'night-shift',
      frontmatter: 'Collects what arrives after ten in the evening for the morning team.',
      tools_config: CUSTOMER_CARE,
      ...made(61, 61, 'user-operator'),
      agent_type: 'open',
      provider: 'openbridge',
      model: 'swift-mini',
      status: 'inactive',
    },
    {
      id: 'agent-unnamed',
      agent_key: '3b0d6c1e-5a27-4c8e-9f43-1de0a7b6c2f8',
      ...made(17, 16),
      provider: 'openbridge',
      model: 'swift-mini',
      agent_type: 'open',
      owner_id: '',
    },
  ]
}

export function riverBooksAgents(): Agent[] {
  return [
    {
      id: 'agent-books',
      agent_key: 'bookseller',
      display_name: 'Bookseller',
      emoji: '📚',
      is_default: true,
      frontmatter: 'Finds the right book and tells whether it is on the shelf.',
      tools_config: CUSTOMER_CARE,
      other_config: { purpose: 'customer_service' },
      ...made(40, 1),
    },
    {
      id: 'agent-events',
      agent_key: 'readings',
      display_name: 'Readings and Events',
      emoji: '🎤',
      frontmatter: 'Plans readings and answers guests.',
      ...internal(),
      ...made(25, 5),
    },
  ]
}

const CUSTOMER_CARE = {
  allow: [
    'product_catalog_search',
    'product_catalog_get',
    'product_catalog_send_media',
    'product_catalog_recommend',
    'knowledge_search',
    'knowledge_read',
    'knowledge_explore',
    'memory_search',
    'memory_get',
    'datetime',
    'wait',
    'read_image',
    'send_file',
    'link_resolve',
    'generate_public_url',
    'escalate_to_human',
  ],
  deny: ['group:mcp', 'group:runtime', 'group:fs', 'exec'],
}

function internal() {
  return {
    purpose: 'internal',
    tools_config: { profile: 'full' },
    other_config: { purpose: 'internal' },
  } satisfies Partial<Agent>
}

/** Returns the fields that all records have. The times are in days. */
function made(createdDaysAgo: number, changedDaysAgo: number, owner = 'user-owner') {
  return {
    status: 'active',
    agent_type: 'predefined',
    provider: 'lotus-ai',
    model: 'atlas-large',
    owner_id: owner,
    created_at: daysAgo(createdDaysAgo),
    updated_at: daysAgo(changedDaysAgo),
  } satisfies Partial<Agent>
}

function daysAgo(days: number): string {
  return new Date(Date.now() - days * 86_400_000).toISOString()
}
