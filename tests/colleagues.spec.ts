import type { Page } from '@playwright/test'
import {
  agentPath,
  careCampaignPath,
  channelPath,
  cronPath,
  customerPath,
  hookPath,
  inboxPath,
} from '../app/renderer/foundation/routes'
import { agents } from '../backend/areas/agents'
import { aiData } from '../backend/areas/ai-data'
import { care } from '../backend/areas/care'
import { channels } from '../backend/areas/channels'
import { cliCredentials } from '../backend/areas/cli-credentials'
import { cron } from '../backend/areas/cron'
import { customers } from '../backend/areas/customers'
import { heartbeats } from '../backend/areas/heartbeat'
import { hooks } from '../backend/areas/hooks'
import { members } from '../backend/areas/members'
import { orders } from '../backend/areas/orders'
import { products } from '../backend/areas/products'
import { skills } from '../backend/areas/skills'
import { speech } from '../backend/areas/speech'
import { LOTUS_WEBSITE } from '../backend/samples/channels'
import { customerId } from '../backend/samples/customers'
import type { LocalBackend } from '../backend/server'
import { expect, test } from './app'

interface Edit {
  at: string
  /** Leads to the form where the address alone doesn't. */
  open?: (page: Page) => Promise<void>
  /** The stored record. */
  record: (backend: LocalBackend) => object | undefined
  /** What somebody else stores while the form is open, in another field. */
  theirs: Record<string, unknown>
  /** What the person at the form changes, and what is stored of it. */
  type: (page: Page) => Promise<void>
  mine: Record<string, unknown>
  /** What is stored in the end where both changed the same list. */
  both?: Record<string, unknown>
  /** "Save" unless told. */
  save?: string
  /** The server refuses an old revision: the form then shows what was stored meanwhile, and the next try succeeds. */
  revised?: true
}

const press = (name: string) => (page: Page) => page.getByRole('button', { name, exact: true }).first().click()
const fill = (label: string, text: string) => (page: Page) =>
  page.getByLabel(label, { exact: true }).filter({ visible: true }).first().fill(text)

const clubChannel = (backend: LocalBackend) =>
  backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-lotus-club')?.instance

const coconut = (backend: LocalBackend) => backend.stateOf(products).products.find(({ sku }) => sku === 'CF-DUA')

/** Every form over a stored record. */
const EDITS: Record<string, Edit> = {
  assistant: {
    at: agentPath('agent-care'),
    open: (page) => page.getByText('Advanced settings').click(),
    record: (backend) => backend.stateOf(agents).agents[0],
    theirs: {
      is_default: false,
      budget_monthly_cents: 500,
      tools_config: { allow: ['wait'], deny: ['exec'] },
      memory_config: { enabled: false, max_results: 3 },
    },
    async type(page) {
      await fill('Display Name', 'Lan')(page)
      await fill('Max Chunk Length', '700')(page)
    },
    mine: { display_name: 'Lan', memory_config: { max_chunk_len: 700 } },
    save: 'Save Changes',
  },
  'pinned skills of an assistant': {
    at: agentPath('agent-care'),
    record: (backend) => backend.stateOf(agents).agents[0],
    theirs: {
      other_config: {
        purpose: 'internal',
        pinned_skills: ['returns-and-refunds', 'zalo-tone-of-voice', 'allergens'],
      },
    },
    type: press('Remove Zalo tone of voice'),
    mine: {},
    both: { other_config: { purpose: 'internal', pinned_skills: ['returns-and-refunds', 'allergens'] } },
  },
  'advanced settings of an assistant': {
    at: agentPath('agent-care'),
    open: press('Advanced'),
    record: (backend) => backend.stateOf(agents).agents[0],
    theirs: {
      compaction_config: { maxHistoryShare: 0.5 },
      workspace_sharing: { shared_users: ['zalo:8801234567890', 'zalo:1'] },
    },
    async type(page) {
      await fill('Keep Last Messages', '9')(page)
      await page
        .getByRole('dialog')
        .getByRole('button', { name: /^Remove/ })
        .click()
    },
    mine: { compaction_config: { keepLastMessages: 9 } },
    both: { workspace_sharing: { shared_users: ['zalo:1'] } },
    save: 'Save settings',
  },
  heartbeat: {
    at: agentPath('agent-operations'),
    open: (page) => page.getByRole('button', { name: /^Heartbeat: / }).click(),
    record: (backend) => backend.stateOf(heartbeats).byAgent['agent-operations']?.config,
    theirs: { enabled: false, maxRetries: 4, providerId: 'prov-office' },
    type: fill('Interval in minutes', '45'),
    mine: { intervalSec: 2700 },
  },
  channel: {
    at: channelPath(LOTUS_WEBSITE),
    record: (backend) => backend.stateOf(channels).channels[0]?.instance,
    theirs: { enabled: false, agent_id: 'agent-orders', config: { primary_color: '#ff0000', allow_from: ['1'] } },
    type: fill('Greeting', 'Xin chào'),
    mine: { config: { greeting: 'Xin chào' } },
    save: 'Save Changes',
  },
  'advanced settings of a channel': {
    at: `${channelPath('channel-lotus-club')}?advanced=1`,
    record: (backend) => clubChannel(backend),
    theirs: { config: { proxy: 'http://proxy', media_max_mb: 5 } },
    type: fill('Group History Limit', '30'),
    mine: { config: { history_limit: 30 } },
    save: 'Save Config',
  },
  'groups of a channel': {
    at: `${channelPath('channel-lotus-club')}?tab=groups`,
    record: (backend) => clubChannel(backend),
    theirs: { config: { groups: { '-100': { enabled: false } }, proxy: 'http://proxy' } },
    async type(page) {
      await page.getByPlaceholder('Chat ID').fill('-200')
      await press('Add Group')(page)
    },
    mine: { config: { groups: { '-200': {} } } },
    save: 'Save Groups',
  },
  'Zalo account': {
    at: '/zalo-accounts',
    open: press('Account settings'),
    record: (backend) =>
      backend.stateOf(channels).channels.find(({ instance }) => instance.id === 'channel-zalo-hotline')?.instance,
    theirs: { agent_id: 'agent-orders', config: { allow_from: ['8801'] } },
    type: (page) => page.getByRole('switch').click(),
    mine: { config: { ai_auto_reply: false } },
    save: 'Save changes',
  },
  skill: {
    at: '/skills',
    async open(page) {
      await page.getByRole('tab', { name: /^Custom/ }).click()
      await press('Edit')(page)
    },
    record: (backend) => backend.stateOf(skills).skills[0],
    theirs: { visibility: 'private', tags: ['service', 'refunds'] },
    type: fill('Description', 'When money goes back'),
    mine: { description: 'When money goes back' },
  },
  hook: {
    at: hookPath('hook-orders-log'),
    open: press('Edit'),
    record: (backend) => backend.stateOf(hooks).hooks.find(({ id }) => id === 'hook-orders-log'),
    theirs: { enabled: false, agent_ids: ['agent-care'], config: { url: 'https://till.example', headers: { a: '1' } } },
    type: fill('Body Template', '{}'),
    mine: { config: { body_template: '{}' } },
  },
  'CLI credential': {
    at: '/cli-credentials',
    open: press('Edit'),
    record: (backend) => backend.stateOf(cliCredentials).credentials[0],
    theirs: {
      enabled: false,
      deny_args: ['--force', '--all'],
      env: { STOCK_TOKEN: 'secret', STOCK_REGION: 'vn-2', SHOP: 'hcm' },
    },
    async type(page) {
      await fill('Variable value', 'mine')(page)
      await fill('Deny Args (comma-separated)', '--force, --admin')(page)
    },
    mine: {},
    both: {
      deny_args: ['--force', '--all', '--admin'],
      env: { STOCK_TOKEN: 'mine', STOCK_REGION: 'vn-2', SHOP: 'hcm' },
    },
    save: 'Update',
  },
  'grant of a CLI credential': {
    at: '/cli-credentials',
    async open(page) {
      await page
        .getByRole('button', { name: /Grants/ })
        .first()
        .click()
      await page.getByRole('listitem').filter({ hasText: 'Order Desk' }).click()
    },
    record: (backend) => backend.stateOf(cliCredentials).credentials[0]?.grants[0],
    theirs: { enabled: false, timeout_seconds: 10, deny_args: ['--all'] },
    type: fill('Override tips', 'One at a time'),
    mine: { tips: 'One at a time' },
    save: 'Update',
  },
  'variables of a person': {
    at: '/cli-credentials',
    async open(page) {
      await press('User Credentials')(page)
      await page.getByRole('dialog').getByRole('button', { name: 'Edit' }).click()
    },
    record: (backend) => backend.stateOf(cliCredentials).credentials[0]?.users.get('user-operator'),
    theirs: { SHOP: 'hcm', REGION: 'vn-5' },
    type: fill('Variable value', 'mine'),
    mine: { STOCK_TOKEN: 'mine' },
  },
  speech: {
    at: '/tts',
    record: (backend) => backend.stateOf(speech).config,
    theirs: { auto: 'always', gemini: { api_key: 'a newer key', voice: 'stone' } },
    type: fill('API Base URL', 'https://speech.example'),
    mine: { gemini: { api_base: 'https://speech.example' } },
  },
  job: {
    at: cronPath('job-morning-orders'),
    record: (backend) => backend.stateOf(cron).jobs[0]?.job,
    theirs: { enabled: false, schedule: { kind: 'cron', expr: '0 7 * * *', tz: 'Asia/Tokyo' } },
    async type(page) {
      await fill('Message', 'List the orders')(page)
      await fill('Run time', '08:30')(page)
    },
    mine: { payload: { kind: 'agent_turn', message: 'List the orders' } },
    both: { schedule: { kind: 'cron', expr: '30 8 * * *', tz: 'Asia/Tokyo' } },
  },
  'interval of a job': {
    at: cronPath('job-stock-check'),
    record: (backend) => backend.stateOf(cron).jobs.find(({ job }) => job.id === 'job-stock-check')?.job,
    theirs: { schedule: { kind: 'every', everyMs: 60_000 }, stateless: true },
    // Not three minutes, after the unit that somebody else has chosen.
    type: fill('Repeat every', '3'),
    mine: {},
    both: { schedule: { kind: 'every', everyMs: 10_800_000 } },
  },
  'conversation summaries': {
    at: '/administration',
    open: (page) => page.getByRole('tab', { name: 'Tổng kết hội thoại' }).click(),
    record: (backend) => backend.stateOf(members).summary,
    theirs: { enabled: true, daily_budget: 7 },
    type: fill('Message threshold', '50'),
    mine: { message_threshold: 50 },
  },
  customer: {
    at: customerPath(customerId(0)),
    open: press('Edit'),
    record: (backend) => backend.stateOf(customers).customers[0],
    theirs: { gender: 'other', retail_details: { level_name: 'Kim cương', is_block: true } },
    type: fill('Referral code', 'BANMOI'),
    mine: { retail_details: { referral_code: 'BANMOI' } },
  },
  'customer beside a conversation': {
    at: inboxPath('talk-sour-coffee'),
    open: press('Edit'),
    record: (backend) => backend.stateOf(customers).customers[0],
    theirs: {
      gender: 'other',
      phone: '0999',
      phones: [
        { value: '0912345678', label: 'Cũ' },
        { value: '0999', is_default: true },
      ],
    },
    type: fill('Email', 'moi@example.com'),
    mine: { email: 'moi@example.com' },
  },
  'care sequence': {
    at: careCampaignPath('care-quote'),
    record: (backend) => backend.stateOf(care).campaigns[0],
    theirs: {
      isEnabled: false,
      steps: [
        { stepIndex: 0, delaySeconds: 3600, messageType: 'static', content: 'Chào @name' },
        { stepIndex: 1, delaySeconds: 7200, messageType: 'static', content: 'Đã xem chưa?' },
      ],
    },
    type: fill('Purpose description (optional)', 'Cho khách sỉ'),
    mine: { description: 'Cho khách sỉ' },
    save: 'Save changes',
  },
  'messages of a care sequence': {
    at: careCampaignPath('care-quote'),
    record: (backend) => backend.stateOf(care).campaigns[0],
    theirs: {
      steps: [
        { stepIndex: 0, delaySeconds: 90, messageType: 'static', content: 'Chào @name' },
        { stepIndex: 1, delaySeconds: 7200, messageType: 'static', content: 'Đã xem chưa?' },
        {
          stepIndex: 2,
          delaySeconds: 604_800,
          messageType: 'static',
          content: 'Báo giá còn hiệu lực đến hết tuần này ạ.',
        },
      ],
    },
    type: (page) => page.getByLabel('Delivery timing (from sequence start):').last().fill('8'),
    mine: {},
    both: { steps: [{ delaySeconds: 90 }, { delaySeconds: 7200 }, { delaySeconds: 691_200 }] },
    save: 'Save changes',
  },
  'field of a dataset': {
    at: '/ai-data/dataset-suppliers',
    open: async (page) => {
      await page.getByRole('tab', { name: 'Schema' }).click()
      await page.getByRole('button', { name: 'Edit' }).nth(1).click()
    },
    record: (backend) => backend.stateOf(aiData).datasets[0]?.fields[1],
    theirs: { type: 'enum', options: ['Beans', 'Milk, cream'], sensitive: true },
    type: fill('Description', 'What they sell'),
    mine: { description: 'What they sell' },
    save: 'Save field',
  },
  'limits of datasets': {
    at: '/ai-data/dataset-suppliers',
    open: (page) => page.getByRole('tab', { name: 'Settings' }).click(),
    record: (backend) => backend.stateOf(aiData).settings,
    theirs: { max_query_rows: 150 },
    type: fill('Max datasets per team', '90'),
    mine: { max_datasets_per_team: 90 },
    save: 'Save settings',
  },
  order: {
    at: '/orders',
    open: (page) => page.getByRole('row').nth(1).getByRole('link', { name: 'Edit Order' }).click(),
    record: (backend) => backend.stateOf(orders).orders?.[0],
    theirs: {
      recipient: { recipient_name: 'Mai', address: '7 Trần Phú', commune: 'Hải Châu' },
    },
    type: fill('Phone Number *', '0902'),
    mine: { recipient: { recipient_phone: '0902' } },
    save: 'Save Changes',
    revised: true,
  },
  product: {
    at: '/product-catalog/cf-dua',
    open: press('Edit information'),
    record: (backend) => backend.stateOf(products).products.find(({ sku }) => sku === 'CF-DUA'),
    theirs: { category: 'Iced', aliases: ['Coco', 'Cà phê dừa'], retail_details: { type: 'product', tags: ['new'] } },
    type: fill('Brand', 'Lotus Bar'),
    mine: { brand: 'Lotus Bar' },
    save: 'Save changes',
    revised: true,
  },
  'variant of a product': {
    at: '/product-catalog/cf-dua',
    open: (page) => page.getByRole('row').nth(1).getByRole('button', { name: 'Sửa' }).click(),
    record: (backend) => coconut(backend)?.variants[1],
    theirs: {
      price_minor: 61_000,
      retail_details: { weight: 300, wholesale_price: [{ quantity: 10, price: 50_000 }] },
    },
    async type(page) {
      await fill('Barcode', '893')(page)
      await press('(+) Add Wholesale')(page)
      await press('Add wholesale tier')(page)
      await fill('Quantity from', '50')(page)
      await fill('Wholesale Price', '45.000')(page)
      await press('Xác nhận & Lưu')(page)
    },
    mine: { barcode: '893' },
    both: {
      retail_details: {
        wholesale_price: [
          { quantity: 10, price: 50_000 },
          { quantity: 50, price: 45_000 },
        ],
      },
    },
    save: 'Lưu',
    revised: true,
  },
  'notes of a product': {
    at: '/product-catalog/cf-dua',
    async open(page) {
      await page.getByRole('tab', { name: 'Notes' }).click()
      await press('Chỉnh sửa')(page)
    },
    record: coconut,
    theirs: { name: 'Coco', retail_details: { type: 'product', tags: ['new'], keyword: 'dua' } },
    type: fill('Ghi chú nội bộ', 'Thaw first'),
    mine: { retail_details: { note: 'Thaw first' } },
    save: 'Lưu thay đổi',
    revised: true,
  },
  'photo of a product': {
    at: '/product-catalog/cf-dua',
    async open(page) {
      await page.getByRole('tab', { name: 'Media' }).click()
      await press('Sửa')(page)
    },
    record: (backend) => coconut(backend)?.media[0],
    theirs: { delivery_policy: 'internal_only', sort_order: 4 },
    type: fill('Mô tả ảnh (Alt text)', 'A glass'),
    mine: { alt_text: 'A glass' },
    save: 'Save changes',
    revised: true,
  },
  'option of a product': {
    at: '/product-catalog/cf-dua',
    open: press('Sửa'),
    record: (backend) => coconut(backend)?.options[0],
    theirs: { sort_order: 3, status: 'inactive' },
    type: (page) => page.getByRole('dialog').getByRole('textbox').last().fill('Cup'),
    mine: { label: 'Cup' },
    save: 'Lưu',
  },
  'value of an option': {
    at: '/product-catalog/cf-dua',
    open: press('Sửa S'),
    record: (backend) => coconut(backend)?.options[0]?.values[0],
    theirs: { sort_order: 3, status: 'inactive' },
    type: (page) => page.getByRole('dialog').getByRole('textbox').last().fill('Small'),
    mine: { display_value: 'Small' },
    save: 'Lưu',
  },
}

for (const [what, edit] of Object.entries(EDITS)) {
  test(`a save changes only what its person changed: ${what}`, async ({ page, backend }) => {
    const { at, open, record, theirs, type, mine, both, save = 'Save', revised } = edit
    const stored = () => record(backend) ?? {}
    await page.goto(at)
    await open?.(page)
    await type(page)
    const { revision = 0 } = stored() as { revision?: number }
    Object.assign(stored(), structuredClone(theirs), revised && { revision: revision + 1 })
    const button = page.getByRole('button', { name: save, exact: true }).first()
    await button.click()
    if (revised) {
      await expect(page.getByText(/changed (since|elsewhere)|meanwhile/).first()).toBeVisible()
      await button.click()
    }
    await expect.poll(stored).toMatchObject({ ...mine, ...both })
    expect(stored()).toMatchObject({ ...theirs, ...both })
  })
}
