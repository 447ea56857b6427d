import { careCampaignPath, customerPath, inboxPath, ROUTES } from '../../app/renderer/foundation/routes'
import { care } from '../../backend/areas/care'
import { customers } from '../../backend/areas/customers'
import { inbox } from '../../backend/areas/inbox'
import { customerId } from '../../backend/samples/customers'
import type { LocalBackend } from '../../backend/server'
import { click, type FormEntry, fill } from './form'

const customer = (backend: LocalBackend) => backend.stateOf(customers).customers[0]
const campaign = (backend: LocalBackend) => backend.stateOf(care).campaigns[0]

export const customerForms: Record<string, FormEntry> = {
  'new customer': {
    path: ROUTES.CUSTOMERS,
    open: ['Create customer'],
    field: 'Display name',
    initialFocus: /^Display name/,
    request: 'POST /v1/customers',
    fillRequired: () => Promise.resolve(),
  },
  'customer in the list': {
    path: ROUTES.CUSTOMERS,
    open: ['Edit'],
    field: 'Display name',
    initialFocus: /^Display name/,
  },
  customer: {
    path: customerPath(customerId(0)),
    open: ['Edit'],
    field: 'Display name',
    date: 'Date of birth',
    request: 'PUT /v1/customers/:id',
    stored: {
      record: customer,
      value: 'display_name',
      rows: {
        add: (page) => click(page, 'Add phone number'),
        write: (page, number) => page.getByRole('textbox', { name: 'Phone number' }).last().fill(number),
        list: (backend) => customer(backend)?.phones,
      },
      colleague: {
        theirs: { gender: 'other', retail_details: { level_name: 'Kim cương', is_block: true } },
        type: (page) => fill(page, 'Referral code', 'BANMOI'),
        mine: { retail_details: { referral_code: 'BANMOI' } },
      },
    },
  },
  'new note about a customer': {
    path: customerPath(customerId(0)),
    field: 'Write an internal note...',
    save: 'Add note',
    request: 'POST /v1/customers/:id/notes',
    fillRequired: () => Promise.resolve(),
  },
  'note about a customer': {
    path: customerPath(customerId(0)),
    open: ['Edit note'],
    field: 'Note content',
    initialFocus: 'Note content',
    request: 'PUT /v1/customers/:id/notes/:noteId',
    stored: { record: (backend) => customer(backend)?.notes?.[0], value: 'body' },
  },
  'customer of a conversation': {
    path: inboxPath('talk-sour-coffee'),
    open: ['Edit'],
    field: 'Display name',
    request: 'PUT /v1/customers/:id',
    stored: {
      record: customer,
      value: 'display_name',
      colleague: {
        theirs: {
          gender: 'other',
          phone: '0999',
          phones: [
            { value: '0912345678', label: 'Cũ' },
            { value: '0999', is_default: true },
          ],
        },
        type: (page) => fill(page, 'Email', 'moi@example.com'),
        mine: { email: 'moi@example.com' },
      },
    },
  },
  'new customer of a conversation': {
    path: inboxPath('talk-wedding'),
    open: ['Create customer'],
    field: 'Display name',
  },
  'nickname in a conversation': {
    path: inboxPath('talk-wedding'),
    open: ['Edit nickname'],
    field: 'Nickname',
    initialFocus: 'Nickname',
    request: 'PATCH /v1/customer-inbox/conversations/:id/custom-name',
    stored: {
      record: (backend) => backend.stateOf(inbox).conversations.find(({ id }) => id === 'talk-wedding'),
      value: 'customName',
    },
  },
  'reply to a customer': { path: inboxPath('talk-wedding'), field: 'Reply to customer' },
  'merged contact': {
    path: ROUTES.CONTACTS,
    open: [/^Select/, /^Merge/, 'Create new user'],
    field: 'Display Name',
  },
  'new care sequence': {
    path: ROUTES.CUSTOMER_CARE_CAMPAIGNS,
    open: ['Create sequence'],
    field: 'Sequence name',
    initialFocus: /^Sequence name/,
    save: 'Create sequence',
    request: 'POST /v1/customer-care/campaigns',
    fillRequired: (page) => page.getByRole('dialog').getByRole('textbox').last().fill('Hello'),
  },
  'care sequence': {
    path: careCampaignPath('care-quote'),
    field: 'Sequence name',
    numberFieldCount: 3,
    save: 'Save changes',
    request: 'PUT /v1/customer-care/campaigns/:id',
    stored: {
      record: campaign,
      value: 'name',
      rows: {
        add: (page) => click(page, 'Add message'),
        write: (page, number) =>
          page
            .getByRole('textbox', { name: /^Message content/ })
            .last()
            .fill(number),
        list: (backend) => campaign(backend)?.steps,
      },
      colleague: {
        theirs: {
          isEnabled: false,
          steps: [
            { stepIndex: 0, delaySeconds: 3600, messageType: 'static', content: 'Chào @name' },
            { stepIndex: 1, delaySeconds: 7200, messageType: 'static', content: 'Đã xem chưa?' },
          ],
        },
        type: (page) => fill(page, 'Purpose description (optional)', 'Cho khách sỉ'),
        mine: { description: 'Cho khách sỉ' },
      },
    },
  },
  'messages of a care sequence': {
    path: careCampaignPath('care-quote'),
    field: (page) => page.getByLabel('Delivery timing (from sequence start):').last(),
    save: 'Save changes',
    request: 'PUT /v1/customer-care/campaigns/:id',
    stored: {
      record: campaign,
      value: (backend) => (campaign(backend)?.steps?.at(-1)?.delaySeconds ?? 0) / 86_400,
      colleague: {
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
        both: { steps: [{ delaySeconds: 90 }, { delaySeconds: 7200 }, { delaySeconds: 691_200 }] },
      },
    },
  },
}
