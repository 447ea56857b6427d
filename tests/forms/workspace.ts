import { chatPath, cronPath, ROUTES, sessionPath } from '../../app/renderer/foundation/routes'
import { billing } from '../../backend/areas/billing'
import { chat } from '../../backend/areas/chat'
import { cron } from '../../backend/areas/cron'
import { members } from '../../backend/areas/members'
import { OPERATIONS_KEY } from '../../backend/samples/conversations'
import type { LocalBackend } from '../../backend/server'
import { click, type FormEntry, fill } from './form'

const job = (id: string) => (backend: LocalBackend) => backend.stateOf(cron).jobs.find(({ job }) => job.id === id)?.job
const conversation = (backend: LocalBackend) => backend.stateOf(chat).conversations.get(OPERATIONS_KEY)

export const workspaceForms: Record<string, FormEntry> = {
  'message in the chat': {
    path: ROUTES.CHAT,
    open: [/Recipe for a litre/],
    field: 'Send a message... (Shift+Enter for new line)',
  },
  'title of a chat': {
    path: chatPath(OPERATIONS_KEY),
    open: ['Edit chat title'],
    field: 'Edit chat title',
    request: 'sessions.patch',
    stored: { record: conversation, value: 'label' },
  },
  'name of a conversation': {
    path: sessionPath(OPERATIONS_KEY),
    open: ['Rename conversation'],
    field: 'Rename conversation',
    request: 'sessions.patch',
    stored: { record: conversation, value: 'label' },
  },
  'new job': {
    path: ROUTES.CRON,
    open: ['New Scheduled Task'],
    field: 'Display name',
    initialFocus: 'Display name',
    numberFieldCount: 1,
    save: 'Create scheduled task',
    request: 'cron.create',
    async fillRequired(page) {
      await fill(page, 'Task request', 'Count the cups')
      await page.getByLabel('Executing AI assistant').click()
      await click(page, 'Order Desk')
    },
  },
  'name of a job': {
    path: ROUTES.CRON,
    open: ['Rename scheduled task'],
    field: 'Rename scheduled task',
    hasNoLeaveWarning: true,
  },
  'job for one day': {
    path: cronPath('job-sunday-letter'),
    open: [/^Recurring/],
    field: 'Message',
    numberFieldCount: 1,
    request: 'cron.update',
  },
  job: {
    path: cronPath('job-morning-orders'),
    field: 'Message',
    request: 'cron.update',
    stored: {
      record: job('job-morning-orders'),
      value: 'payload.message',
      colleague: {
        theirs: { enabled: false, schedule: { kind: 'cron', expr: '0 7 * * *', tz: 'Asia/Tokyo' } },
        async type(page) {
          await fill(page, 'Message', 'List the orders')
          await page.getByLabel('Run time', { exact: true }).fill('08:30')
        },
        mine: { payload: { kind: 'agent_turn', message: 'List the orders' } },
        both: { schedule: { kind: 'cron', expr: '30 8 * * *', tz: 'Asia/Tokyo' } },
      },
    },
  },
  'interval of a job': {
    path: cronPath('job-stock-check'),
    field: 'Repeat every',
    request: 'cron.update',
    stored: {
      record: job('job-stock-check'),
      value: (backend) => {
        const schedule = job('job-stock-check')(backend)?.schedule
        return (schedule?.everyMs ?? 0) / 3_600_000
      },
      colleague: {
        theirs: { schedule: { kind: 'every', everyMs: 60_000 }, stateless: true },
        // The colleague has changed the unit to minutes. This must still save three hours.
        type: (page) => fill(page, 'Repeat every', '3'),
        both: { schedule: { kind: 'every', everyMs: 10_800_000 } },
      },
    },
  },
  'invitation of a member': {
    path: ROUTES.ADMINISTRATION,
    open: ['Invite Member'],
    field: 'Email',
    initialFocus: 'Email',
  },
  'conversation summaries': {
    path: ROUTES.ADMINISTRATION,
    open: ['Tổng kết hội thoại'],
    field: 'Message threshold',
    numberFieldCount: 3,
    request: 'PUT /v1/customer-inbox/summarize-settings',
    stored: {
      record: (backend) => backend.stateOf(members).summary,
      value: 'message_threshold',
      colleague: {
        theirs: { enabled: true, daily_budget: 7 },
        type: (page) => fill(page, 'Message threshold', '50'),
        mine: { message_threshold: 50 },
      },
    },
  },
  'new API key': {
    path: ROUTES.API_KEYS,
    open: ['Create API Key'],
    field: 'Name',
    initialFocus: 'Name',
    save: 'Create',
    request: 'POST /v1/api-keys',
    fillRequired: (page) => page.getByRole('checkbox', { name: /read Read-only/ }).check(),
  },
  workspace: {
    path: ROUTES.OVERVIEW,
    open: [
      (page) => page.getByRole('button', { name: /^Account menu/ }),
      (page) => page.getByRole('menuitem', { name: 'Workspace information' }),
    ],
    field: 'Workspace name',
    initialFocus: 'Workspace name',
    request: 'PATCH /v1/tenants/:id',
    stored: { record: (backend) => backend.accounts.first, value: 'name' },
  },
  'new organization': {
    path: ROUTES.BILLING,
    open: ['Buy New Organization'],
    field: 'New Organization Name',
    initialFocus: 'New Organization Name',
  },
  budget: {
    path: ROUTES.WALLET,
    open: ['Set budget'],
    field: 'Daily limit in VND (enter 0 for unlimited)',
    initialFocus: /^Daily limit/,
    numberFieldCount: 1,
    save: 'Save budget',
    request: 'workspace.wallet.budget.set',
    stored: {
      record: (backend) => backend.stateOf(billing).wallet,
      value: (backend) => backend.stateOf(billing).wallet.daily_budget_micro_vnd / 1_000_000,
    },
  },
  payment: {
    path: ROUTES.WALLET,
    open: ['Top up wallet'],
    field: 'Or enter custom amount (VND)',
    initialFocus: /^Or enter custom amount/,
    numberFieldCount: 1,
    hasNoLeaveWarning: true,
    save: 'Proceed to Payment',
    request: 'POST /v1/billing/orders',
    fillRequired: (page) => fill(page, 'Or enter custom amount (VND)', '200.000'),
  },
}
