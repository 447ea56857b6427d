import { chatPath, cronPath, ROUTES, sessionPath } from '../../app/renderer/foundation/routes'
import { billing } from '../../backend/areas/billing'
import { chat } from '../../backend/areas/chat'
import { cron } from '../../backend/areas/cron'
import { members } from '../../backend/areas/members'
import { OPERATIONS_KEY } from '../../backend/samples/conversations'
import type { LocalBackend } from '../../backend/server'
import { type Form, fill, press } from './form'

const job = (id: string) => (backend: LocalBackend) => backend.stateOf(cron).jobs.find(({ job }) => job.id === id)?.job
const talk = (backend: LocalBackend) => backend.stateOf(chat).conversations.get(OPERATIONS_KEY)

export const workspaceForms: Record<string, Form> = {
  'message in the chat': {
    at: ROUTES.CHAT,
    open: [/Recipe for a litre/],
    field: 'Send a message... (Shift+Enter for new line)',
  },
  'title of a chat': {
    at: chatPath(OPERATIONS_KEY),
    open: ['Edit chat title'],
    field: 'Edit chat title',
    sends: 'sessions.patch',
    stored: { record: talk, holds: 'label' },
  },
  'name of a conversation': {
    at: sessionPath(OPERATIONS_KEY),
    open: ['Rename conversation'],
    field: 'Rename conversation',
    sends: 'sessions.patch',
    stored: { record: talk, holds: 'label' },
  },
  'new job': {
    at: ROUTES.CRON,
    open: ['New Scheduled Task'],
    field: 'Display name',
    begins: 'Display name',
    numbers: 1,
    save: 'Create scheduled task',
    sends: 'cron.create',
    async creates(page) {
      await fill(page, 'Task request', 'Count the cups')
      await page.getByLabel('Executing AI assistant').click()
      await press(page, 'Order Desk')
    },
  },
  'name of a job': {
    at: ROUTES.CRON,
    open: ['Rename scheduled task'],
    field: 'Rename scheduled task',
    isQuestion: true,
  },
  'job for one day': {
    at: cronPath('job-sunday-letter'),
    open: [/^Recurring/],
    field: 'Message',
    numbers: 1,
    sends: 'cron.update',
  },
  job: {
    at: cronPath('job-morning-orders'),
    field: 'Message',
    sends: 'cron.update',
    stored: {
      record: job('job-morning-orders'),
      holds: 'payload.message',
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
    at: cronPath('job-stock-check'),
    field: 'Repeat every',
    sends: 'cron.update',
    stored: {
      record: job('job-stock-check'),
      holds: (backend) => {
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
    at: ROUTES.ADMINISTRATION,
    open: ['Invite Member'],
    field: 'Email',
    begins: 'Email',
  },
  'conversation summaries': {
    at: ROUTES.ADMINISTRATION,
    open: ['Tổng kết hội thoại'],
    field: 'Message threshold',
    numbers: 3,
    sends: 'PUT /v1/customer-inbox/summarize-settings',
    stored: {
      record: (backend) => backend.stateOf(members).summary,
      holds: 'message_threshold',
      colleague: {
        theirs: { enabled: true, daily_budget: 7 },
        type: (page) => fill(page, 'Message threshold', '50'),
        mine: { message_threshold: 50 },
      },
    },
  },
  'new API key': {
    at: ROUTES.API_KEYS,
    open: ['Create API Key'],
    field: 'Name',
    begins: 'Name',
    save: 'Create',
    sends: 'POST /v1/api-keys',
    creates: (page) => page.getByRole('checkbox', { name: /read Read-only/ }).check(),
  },
  workspace: {
    at: ROUTES.OVERVIEW,
    open: [
      (page) => page.getByRole('button', { name: /^Account menu/ }),
      (page) => page.getByRole('menuitem', { name: 'Workspace information' }),
    ],
    field: 'Workspace name',
    begins: 'Workspace name',
    sends: 'PATCH /v1/tenants/:id',
    stored: { record: (backend) => backend.accounts.first, holds: 'name' },
  },
  'new organization': {
    at: ROUTES.BILLING,
    open: ['Buy New Organization'],
    field: 'New Organization Name',
    begins: 'New Organization Name',
  },
  budget: {
    at: ROUTES.WALLET,
    open: ['Set budget'],
    field: 'Daily limit in VND (enter 0 for unlimited)',
    begins: /^Daily limit/,
    numbers: 1,
    save: 'Save budget',
    sends: 'workspace.wallet.budget.set',
    stored: {
      record: (backend) => backend.stateOf(billing).wallet,
      holds: (backend) => backend.stateOf(billing).wallet.daily_budget_micro_vnd / 1_000_000,
    },
  },
  payment: {
    at: ROUTES.WALLET,
    open: ['Top up wallet'],
    field: 'Or enter custom amount (VND)',
    begins: /^Or enter custom amount/,
    numbers: 1,
    isQuestion: true,
    save: 'Proceed to Payment',
    sends: 'POST /v1/billing/orders',
    creates: (page) => fill(page, 'Or enter custom amount (VND)', '200.000'),
  },
}
