import { careCampaignPath, customerPath, inboxPath, ROUTES } from '../../app/renderer/foundation/routes'
import { care } from '../../backend/areas/care'
import { customers } from '../../backend/areas/customers'
import { inbox } from '../../backend/areas/inbox'
import { customerId } from '../../backend/samples/customers'
import type { LocalBackend } from '../../backend/server'
import { type Form, fill, press } from './form'

const customer = (backend: LocalBackend) => backend.stateOf(customers).customers[0]
const campaign = (backend: LocalBackend) => backend.stateOf(care).campaigns[0]

export const customerForms: Record<string, Form> = {
  'new customer': {
    at: ROUTES.CUSTOMERS,
    open: ['Create customer'],
    field: 'Display name',
    begins: /^Display name/,
    sends: 'POST /v1/customers',
    creates: () => Promise.resolve(),
  },
  'customer in the list': {
    at: ROUTES.CUSTOMERS,
    open: ['Edit'],
    field: 'Display name',
    begins: /^Display name/,
  },
  customer: {
    at: customerPath(customerId(0)),
    open: ['Edit'],
    field: 'Display name',
    date: 'Date of birth',
    sends: 'PUT /v1/customers/:id',
    stored: {
      record: customer,
      holds: 'display_name',
      rows: {
        add: (page) => press(page, 'Add phone number'),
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
    at: customerPath(customerId(0)),
    field: 'Write an internal note...',
    save: 'Add note',
    sends: 'POST /v1/customers/:id/notes',
    creates: () => Promise.resolve(),
  },
  'note about a customer': {
    at: customerPath(customerId(0)),
    open: ['Edit note'],
    field: 'Note content',
    begins: 'Note content',
    sends: 'PUT /v1/customers/:id/notes/:noteId',
    stored: { record: (backend) => customer(backend)?.notes?.[0], holds: 'body' },
  },
  'customer of a conversation': {
    at: inboxPath('talk-sour-coffee'),
    open: ['Edit'],
    field: 'Display name',
    sends: 'PUT /v1/customers/:id',
    stored: {
      record: customer,
      holds: 'display_name',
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
    at: inboxPath('talk-wedding'),
    open: ['Create customer'],
    field: 'Display name',
  },
  'nickname in a conversation': {
    at: inboxPath('talk-wedding'),
    open: ['Edit nickname'],
    field: 'Nickname',
    begins: 'Nickname',
    sends: 'PATCH /v1/customer-inbox/conversations/:id/custom-name',
    stored: {
      record: (backend) => backend.stateOf(inbox).talks.find(({ id }) => id === 'talk-wedding'),
      holds: 'customName',
    },
  },
  'reply to a customer': { at: inboxPath('talk-wedding'), field: 'Reply to customer' },
  'merged contact': {
    at: ROUTES.CONTACTS,
    open: [/^Select/, /^Merge/, 'Create new user'],
    field: 'Display Name',
  },
  'new care sequence': {
    at: ROUTES.CUSTOMER_CARE_CAMPAIGNS,
    open: ['Create sequence'],
    field: 'Sequence name',
    begins: /^Sequence name/,
    save: 'Create sequence',
    sends: 'POST /v1/customer-care/campaigns',
    creates: (page) => page.getByRole('dialog').getByRole('textbox').last().fill('Hello'),
  },
  'care sequence': {
    at: careCampaignPath('care-quote'),
    field: 'Sequence name',
    numbers: 3,
    save: 'Save changes',
    sends: 'PUT /v1/customer-care/campaigns/:id',
    stored: {
      record: campaign,
      holds: 'name',
      rows: {
        add: (page) => press(page, 'Add message'),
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
    at: careCampaignPath('care-quote'),
    field: (page) => page.getByLabel('Delivery timing (from sequence start):').last(),
    save: 'Save changes',
    sends: 'PUT /v1/customer-care/campaigns/:id',
    stored: {
      record: campaign,
      holds: (backend) => (campaign(backend)?.steps?.at(-1)?.delaySeconds ?? 0) / 86_400,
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
