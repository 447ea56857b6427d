import type { Locator, Page } from '@playwright/test'
import { chatPath, cronPath, hookPath, productPath, ROUTES, tracePath } from '../app/renderer/foundation/routes'
import { OPERATIONS_KEY } from '../backend/samples/conversations'
import type { LocalBackend } from '../backend/server'
import { expect, test } from './app'

interface SparseResponse {
  /** The path of the screen. */
  path: string
  /** The response, or a function that modifies the backend's own response. */
  responses: Record<string, unknown>
  check: (page: Page, backend: LocalBackend) => Promise<void>
}

type Row = Record<string, unknown>

const click = (page: Page | Locator, name: string | RegExp) => page.getByRole('button', { name }).first().click()

/** Returns the backend's response with these fields in each row of a list. */
const rowsWith = (list: string, fields: Row) => (_: unknown, handle: () => unknown) => {
  const { [list]: rows, ...others } = handle() as Row
  return { ...others, [list]: (rows as Row[]).map((row) => ({ ...row, ...fields })) }
}

/** A response whose body is only `null`. */
const nullResponse = () => Response.json(null)

/** Responses of servers that omit fields or send `null`, and what the screen shows then. */
const SPARSE: Record<string, SparseResponse> = {
  'a task without steps': {
    path: chatPath(OPERATIONS_KEY),
    responses: {
      'chat.history': { messages: [{ role: 'assistant', execution_task_refs: [null, { task_id: 'task-move' }] }] },
      'execution.tasks.get-batch': rowsWith('tasks', { steps: undefined, approvals: null }),
    },
    check: (page) => expect(page.getByText('Detailed steps are still being prepared.')).toBeVisible(),
  },
  'a tool call without a name': {
    path: chatPath(OPERATIONS_KEY),
    responses: { 'chat.history': { messages: [{ role: 'assistant', content: 'Done', tool_calls: [{ id: 'c' }] }] } },
    check: (page) => expect(page.getByText('Done', { exact: true }).first()).toBeVisible(),
  },
  'an agent without a status': {
    path: ROUTES.AGENTS,
    responses: { 'GET /v1/agents': rowsWith('agents', { status: null }) },
    check: (page) => expect(page.getByRole('main').getByText('Order Desk').first()).toBeVisible(),
  },
  'requests without a channel': {
    path: ROUTES.USAGE,
    responses: {
      'GET /v1/usage/breakdown': {
        rows: [
          { request_count: 3, llm_call_count: 3 },
          { key: 'zalo', request_count: 2 },
        ],
      },
    },
    async check(page) {
      const channels = page.getByRole('region', { name: 'Channel Distribution' })
      await expect(channels.getByRole('button', { name: '—: 3 (60.0%)' })).toBeDisabled()
      await page.getByRole('combobox', { name: 'Channel' }).click()
      await expect(page.getByRole('option')).toHaveText(['All Channels', 'zalo'])
    },
  },
  'a task without a recipient': {
    path: cronPath('job-sunday-letter'),
    responses: { 'cron.list': rowsWith('jobs', { deliver: true, deliverChannel: 'ws', deliverTo: null }) },
    check: (page) => expect(page.getByRole('combobox', { name: 'To (user)' })).toBeVisible(),
  },
  'a task without a schedule': {
    path: ROUTES.CRON,
    responses: { 'cron.list': rowsWith('jobs', { schedule: null }) },
    async check(page) {
      await expect(page.getByText('Unknown schedule').first()).toBeVisible()
      await page.getByRole('link', { name: 'Sunday letter to the club' }).click()
      await expect(page.getByLabel('Message')).toBeVisible()
    },
  },
  'incomplete delivery targets': {
    path: ROUTES.CRON,
    responses: {
      'cron.delivery.targets': {
        targets: [{ channel: 'lotus-zalo-oa' }, { chatId: '7' }, null, { channel: 'lotus-zalo-oa', chatId: '8' }],
        channels: ['lotus-zalo-oa', null],
      },
    },
    async check(page) {
      await click(page, 'New Scheduled Task')
      const form = page.getByRole('dialog')
      await form.getByRole('combobox', { name: 'Executing AI assistant' }).click()
      await page.getByRole('option', { name: /Linh/ }).first().click()
      await form.getByRole('switch', { name: 'Deliver output after run' }).click()
      await form.getByRole('combobox', { name: 'Channel' }).click()
      await page.getByRole('option', { name: 'lotus-zalo-oa', exact: true }).click()
      await form.getByRole('combobox', { name: 'To (user)' }).click()
      await expect(page.getByRole('option')).toHaveText(['8'])
    },
  },
  'incomplete summary settings': {
    path: ROUTES.ADMINISTRATION,
    responses: { 'GET /v1/customer-inbox/summarize-settings': { message_threshold: 30 } },
    async check(page) {
      await page.getByRole('tab', { name: 'Tổng kết hội thoại' }).click()
      await page.getByRole('spinbutton', { name: 'Message threshold' }).fill('40')
      await click(page, 'Save')
      await expect(page.getByText('Conversation summary settings saved.')).toBeVisible()
    },
  },
  'an incomplete system check': {
    path: ROUTES.BACKUP_RESTORE,
    responses: { 'GET /v1/system/backup/preflight': { pg_dump_available: true } },
    async check(page) {
      await expect(page.getByText(/^Critical checks failed/)).toBeVisible()
      await expect(page.getByRole('button', { name: 'Start Backup' })).toBeDisabled()
      await page.getByRole('tab', { name: 'System Restore' }).click()
      const archive = { name: 'backup.tar.gz', mimeType: 'application/gzip', buffer: Buffer.from('') }
      await page.locator('input[type=file]').first().setInputFiles(archive)
      await expect(page.getByRole('checkbox', { name: 'Restore database' })).toBeDisabled()
    },
  },
  'an agent without an export preview': {
    path: ROUTES.IMPORT_EXPORT,
    responses: { 'GET /v1/agents/:id/export/preview': nullResponse },
    async check(page) {
      await page.getByRole('combobox').first().click()
      await page.getByRole('option').first().click()
      await expect(page.getByRole('switch', { name: 'Context Files' })).toBeVisible()
    },
  },
  'an export preview without skills': {
    path: `${ROUTES.IMPORT_EXPORT}?tab=skills-mcp`,
    responses: { 'GET /v1/skills/export/preview': { total_grants: 1 } },
    check: (page) => expect(page.getByText('No custom skills to export.')).toBeVisible(),
  },
  'plans without limits': {
    path: ROUTES.BILLING,
    responses: { 'GET /v1/billing/plans': { plans: [{ code: 'pro', name: 'Pro' }] } },
    async check(page) {
      await expect(page.getByRole('heading', { name: 'Pro' })).toBeVisible()
      await expect(page.getByText('maximum members')).toHaveCount(0)
    },
  },
  'a payment without bank details': {
    path: `${ROUTES.WALLET}?topup=1`,
    responses: { 'GET /v1/billing/config': nullResponse },
    async check(page) {
      await click(page, 'Proceed to Payment')
      await expect(page.getByText('Transfer Content (Required)')).toBeVisible()
    },
  },
  'an import without processed rows': {
    path: `${ROUTES.PRODUCT_CATALOG_IMPORT}?operation_id=i`,
    responses: { 'GET /v1/product-catalog/import/:id': { id: 'i', status: 'running', total_rows: 2 } },
    async check(page) {
      await expect(page.getByText('Processed: 0 / 2 rows')).toBeVisible()
      await expect(page.getByText('0%', { exact: true })).toBeVisible()
    },
  },
  'a size without a width, and a wholesale tier without a price': {
    path: productPath('cf-dua'),
    responses: {
      'GET /v1/product-catalog/products/:id': rowsWith('variants', {
        retail_details: { size: { length: 10, height: 5 }, wholesale_price: [{ quantity: 3 }] },
      }),
    },
    async check(page) {
      await expect(page.getByText('10×0×5 cm').first()).toBeVisible()
      await click(page, '1 mức sỉ')
      const tiers = page.getByRole('dialog', { name: 'Manage Wholesale Price Tiers' })
      await click(tiers, 'Add wholesale tier')
      await click(tiers, 'Xác nhận & Lưu')
      await expect(tiers).toBeHidden()
    },
  },
  'a product without a status': {
    path: ROUTES.PRODUCT_CATALOG,
    responses: { 'GET /v1/product-catalog/products': { products: [{ id: 'p', sku: 'TEA-1' }] } },
    check: (page) => expect(page.getByRole('row', { name: /TEA-1/ })).toContainText('Draft'),
  },
  'a bulk update without a count of successes': {
    path: ROUTES.PRODUCT_CATALOG,
    responses: { 'POST /v1/product-catalog/products/bulk-activate': { status: 'partial', failed: 1 } },
    async check(page, backend) {
      const activate = async () => {
        await page
          .getByRole('checkbox', { name: /^Select / })
          .nth(1)
          .check()
        await click(page, 'Activate')
      }
      await activate()
      await expect(page.getByText('Updated 0/1 product')).toBeVisible()
      backend.faults.respond('POST /v1/product-catalog/products/bulk-activate', nullResponse)
      await activate()
      await expect(page.getByText('Updated 1/1 product')).toBeVisible()
    },
  },
  'an AI status that arrives later': {
    path: productPath('cf-dua'),
    responses: { 'GET /v1/product-catalog/products/:id/ai-status': nullResponse },
    async check(page, backend) {
      await page.getByRole('tab', { name: 'AI & Knowledge' }).click()
      await expect
        .poll(() => backend.faults.requests('GET /v1/product-catalog/products/:id/ai-status'))
        .not.toHaveLength(0)
      await expect(page.getByText('Pending', { exact: true })).toBeVisible()
      backend.faults.respond('GET /v1/product-catalog/products/:id/ai-status', { state: 'current' })
      await expect(page.getByText('Current', { exact: true })).toBeVisible()
    },
  },
  'possible duplicates of which one is missing': {
    path: ROUTES.KNOWLEDGE,
    responses: { 'GET /v1/knowledge/review': { reviews: [{ id: 'r', entity_b: { id: 'e', name: 'Tea' } }] } },
    async check(page) {
      await page.getByRole('tab', { name: 'Review' }).click()
      await expect(page.getByText('Nothing to review')).toBeVisible()
    },
  },
  'a trace without data': {
    path: tracePath('gone'),
    responses: { 'GET /v1/traces/:id': { spans: [] } },
    async check(page, backend) {
      await expect(page.getByText('Trace not found.')).toBeVisible()
      backend.faults.respond('GET /v1/traces/:id', nullResponse)
      await page.reload()
      await expect(page.getByText('Trace not found.')).toBeVisible()
    },
  },
  'hook runs without a duration': {
    path: hookPath('hook-destructive'),
    responses: {
      'hooks.test': { result: { decision: 'allow' } },
      'hooks.history': { executions: [{ id: 'e', decision: 'allow' }] },
    },
    async check(page, backend) {
      await page.getByRole('tab', { name: 'Test' }).click()
      await click(page, 'Run hook')
      await expect(page.getByText('Duration: 0ms')).toBeVisible()
      // If this response caused an error, the previous result would stay visible.
      backend.faults.respond('hooks.test', {})
      await click(page, 'Run hook')
      await expect(page.getByText('Duration: 0ms')).toBeHidden()
      await page.getByRole('tab', { name: 'History' }).click()
      await expect(page.getByRole('cell', { name: '0ms' })).toBeVisible()
    },
  },
  'a program without a time limit': {
    path: ROUTES.CLI_CREDENTIALS,
    responses: { 'GET /v1/cli-credentials': rowsWith('items', { timeout_seconds: undefined }) },
    async check(page) {
      await click(page, /Grants/)
      await expect(page.getByRole('dialog').getByPlaceholder('30 (default)')).toBeVisible()
    },
  },
}

for (const [name, { path, responses, check }] of Object.entries(SPARSE))
  test(`handles ${name}`, async ({ page, backend }) => {
    for (const [request, response] of Object.entries(responses)) backend.faults.respond(request, response)
    await page.goto(path)
    await check(page, backend)
    await expect(page.getByText('Something went wrong rendering this section.')).toHaveCount(0)
    await expect(page.getByText(/\b(NaN|undefined|null)\b/)).toHaveCount(0)
  })
