import { pathSegment } from '@/foundation/connection/path-segment'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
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
  return useAppMutation({
    mutationFn: (input: CustomerInput, { http }) =>
      http.post<{ customer?: Customer } | undefined>('/v1/customers', input),
    creates: true,
    invalidates: CUSTOMERS,
    successToast: t('toast.created'),
    errorToast: t('toast.failed'),
  })
}

/**
 * Fetches the customer before saving and merges the edits into it. The request contains all fields, and would otherwise
 * undo changes of other users.
 */
export function useUpdateCustomer() {
  const { t } = useTexts('customers')
  return useAppMutation({
    async mutationFn({ id, buildInput }: { id: string; buildInput: (stored: Customer) => CustomerInput }, { http }) {
      const stored = await loadCustomer(http, id)
      if (!stored) throw new Error(t('errors.notFound'))
      return http.put(customerEndpoint(id), buildInput(stored))
    },
    writes: ({ id }) => ['customer', id],
    invalidates: CUSTOMERS,
    successToast: t('toast.updated'),
    errorToast: t('toast.failed'),
  })
}

/**
 * Assigns a staff member, or none with an empty name. The server replaces `retail_details` as a whole, so the stored
 * details are fetched first.
 */
export function useAssignStaff(customerId: string) {
  const { t } = useTexts('customers')
  return useAppMutation({
    async mutationFn(name: string, { http }) {
      const path = customerEndpoint(customerId)
      const response = await http.get<{ customer?: Customer } | undefined>(path)
      await http.put(path, { retail_details: { ...response?.customer?.retail_details, assigned_user_name: name } })
    },
    writes: ['customer', customerId],
    invalidates: CUSTOMERS,
    successToast: t('toast.updated'),
    errorToast: t('toast.failed'),
  })
}

export function useArchiveCustomer() {
  const { t } = useTexts('customers')
  return useAppMutation({
    mutationFn: (id: string, { http }) => http.post(`${customerEndpoint(id)}/archive`, {}),
    writes: (id) => ['customer', id],
    invalidates: CUSTOMERS,
    successToast: t('toast.archived'),
    errorToast: t('toast.failed'),
  })
}

export function useRestoreCustomer() {
  const { t } = useTexts('customers')
  return useAppMutation({
    mutationFn: (id: string, { http }) => http.post(`${customerEndpoint(id)}/restore`, {}),
    writes: (id) => ['customer', id],
    invalidates: CUSTOMERS,
    successToast: t('toast.restored'),
    errorToast: t('toast.failed'),
  })
}

/** Adds, edits and deletes notes of a customer. Lists show no notes, so only the customer is refetched. */
export function useCustomerNoteChanges(customerId: string) {
  const { t } = useTexts('customers')
  const notes = `${customerEndpoint(customerId)}/notes`
  const invalidates = [customerKeys.detail(customerId)]
  return {
    add: useAppMutation({
      mutationKey: ['add-note', customerId],
      creates: true,
      mutationFn: (body: string, { http }) => http.post(notes, { body }),
      invalidates,
      successToast: t('toast.noteAdded'),
      errorToast: t('toast.failed'),
    }),
    update: useAppMutation({
      async mutationFn({ noteId, buildBody }: { noteId: string; buildBody: (stored: string) => string }, { http }) {
        const stored = (await loadCustomer(http, customerId))?.notes?.find(({ id }) => id === noteId)
        if (!stored) throw new Error(t('common:errors.notFound'))
        return http.put(`${notes}/${pathSegment(noteId)}`, { body: buildBody(stored.body) })
      },
      writes: ({ noteId }) => ['customer-note', noteId],
      invalidates,
      successToast: t('toast.noteUpdated'),
      errorToast: t('toast.failed'),
    }),
    remove: useAppMutation({
      mutationFn: (noteId: string, { http }) => http.delete(`${notes}/${pathSegment(noteId)}`),
      writes: (noteId) => ['customer-note', noteId],
      invalidates,
      successToast: t('toast.noteDeleted'),
      errorToast: t('toast.failed'),
    }),
  }
}

/** Downloads all customers that match the filter, as a CSV file from the server. */
export function useExportCustomers() {
  const { t } = useTexts('customers')
  return useLazyQuery({
    queryFn: async (filter: Omit<CustomerListParams, 'limit' | 'offset'>, { http }) =>
      saveFile('customers.csv', await http.fetchBlob('/v1/customers/export.csv', filter)),
    errorToast: t('toast.failed'),
  })
}
