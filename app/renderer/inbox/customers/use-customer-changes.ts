import { pathSegment } from '@/foundation/connection/path-segment'
import { useChange } from '@/foundation/data/use-change'
import { useReading } from '@/foundation/data/use-reading'
import { saveFile } from '@/foundation/files/save-file'
import { useTexts } from '@/foundation/texts/use-texts'
import { customerKeys } from '@/inbox/customers/use-customers'
import { type Customer, type CustomerListParams, customerEndpoint, loadCustomer } from './use-customers'

/** The request body of the form. Fields that an update omits stay unchanged. */
export type CustomerInput = Pick<
  Customer,
  'display_name' | 'email' | 'phone' | 'phones' | 'emails' | 'shipping_addresses' | 'gender' | 'tags' | 'retail_details'
>

const CUSTOMERS = [customerKeys.all]

export function useCreateCustomer() {
  const { t } = useTexts('customers')
  return useChange({
    send: (input: CustomerInput, { http }) => http.post<{ customer?: Customer } | undefined>('/v1/customers', input),
    creates: true,
    stale: CUSTOMERS,
    done: t('toast.created'),
    failed: t('toast.failed'),
  })
}

/**
 * Fetches the customer before saving and merges the edits into it. The request contains all fields, and would otherwise
 * undo changes of other users.
 */
export function useUpdateCustomer() {
  const { t } = useTexts('customers')
  return useChange({
    async send({ id, inputOver }: { id: string; inputOver: (stored: Customer) => CustomerInput }, { http }) {
      const stored = await loadCustomer(http, id)
      if (!stored) throw new Error(t('errors.notFound'))
      return http.put(customerEndpoint(id), inputOver(stored))
    },
    writes: ({ id }) => ['customer', id],
    stale: CUSTOMERS,
    done: t('toast.updated'),
    failed: t('toast.failed'),
  })
}

/**
 * Assigns a staff member, or none with an empty name. The server replaces `retail_details` as a whole, so the stored
 * details are fetched first.
 */
export function useAssignStaff(customerId: string) {
  const { t } = useTexts('customers')
  return useChange({
    async send(name: string, { http }) {
      const path = customerEndpoint(customerId)
      const answer = await http.get<{ customer?: Customer } | undefined>(path)
      await http.put(path, { retail_details: { ...answer?.customer?.retail_details, assigned_user_name: name } })
    },
    writes: ['customer', customerId],
    stale: CUSTOMERS,
    done: t('toast.updated'),
    failed: t('toast.failed'),
  })
}

export function useArchiveCustomer() {
  const { t } = useTexts('customers')
  return useChange({
    send: (id: string, { http }) => http.post(`${customerEndpoint(id)}/archive`, {}),
    writes: (id) => ['customer', id],
    stale: CUSTOMERS,
    done: t('toast.archived'),
    failed: t('toast.failed'),
  })
}

export function useRestoreCustomer() {
  const { t } = useTexts('customers')
  return useChange({
    send: (id: string, { http }) => http.post(`${customerEndpoint(id)}/restore`, {}),
    writes: (id) => ['customer', id],
    stale: CUSTOMERS,
    done: t('toast.restored'),
    failed: t('toast.failed'),
  })
}

/** Adds, edits and deletes notes of a customer. Lists show no notes, so only the customer is refetched. */
export function useCustomerNoteChanges(customerId: string) {
  const { t } = useTexts('customers')
  const notes = `${customerEndpoint(customerId)}/notes`
  const stale = [customerKeys.detail(customerId)]
  return {
    add: useChange({
      key: ['add-note', customerId],
      creates: true,
      send: (body: string, { http }) => http.post(notes, { body }),
      stale,
      done: t('toast.noteAdded'),
      failed: t('toast.failed'),
    }),
    update: useChange({
      async send({ noteId, bodyOver }: { noteId: string; bodyOver: (stored: string) => string }, { http }) {
        const stored = (await loadCustomer(http, customerId))?.notes?.find(({ id }) => id === noteId)
        if (!stored) throw new Error(t('common:errors.notFound'))
        return http.put(`${notes}/${pathSegment(noteId)}`, { body: bodyOver(stored.body) })
      },
      writes: ({ noteId }) => ['customer-note', noteId],
      stale,
      done: t('toast.noteUpdated'),
      failed: t('toast.failed'),
    }),
    remove: useChange({
      send: (noteId: string, { http }) => http.delete(`${notes}/${pathSegment(noteId)}`),
      writes: (noteId) => ['customer-note', noteId],
      stale,
      done: t('toast.noteDeleted'),
      failed: t('toast.failed'),
    }),
  }
}

/** Downloads all customers that match the filter, as a CSV file from the server. */
export function useExportCustomers() {
  const { t } = useTexts('customers')
  return useReading({
    read: async (filter: Omit<CustomerListParams, 'limit' | 'offset'>, { http }) =>
      saveFile('customers.csv', await http.fetchBlob('/v1/customers/export.csv', filter)),
    failed: t('toast.failed'),
  })
}
