import { CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { rowKey } from '@/foundation/data/row-keys'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { SelectField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { FreshRecord } from '@/foundation/form/fresh-record'
import { useForm } from '@/foundation/form/use-form'
import { useDebounce } from '@/foundation/hooks/use-debounce'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert } from '@/foundation/ui/alert'
import { Label } from '@/foundation/ui/label'
import { SearchInput } from '@/foundation/ui/search-input'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { useCustomer, useCustomers } from '@/inbox/customers/use-customers'
import type { InboxConversation } from '../inbox-conversation'
import { useCreateLinkedCustomer, useLinkCustomer, useUpdateLinkedCustomer } from '../use-conversation-changes'
import {
  type CustomerValues,
  customerSchema,
  customerUpdateOf,
  filledCustomerOf,
  getDefaultRow,
  indexOfShown,
  knownValuesOf,
  newCustomerOf,
  type StoredCustomer,
  storedValuesOf,
  UNSPECIFIED,
} from './customer-values'

/** What the dialog does with the conversation's customer. */
export type CustomerTask = 'create' | 'edit' | 'link'

interface InboxCustomerDialogProps {
  task: CustomerTask
  conversation: InboxConversation
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Keeps the customer it was opened for, even if another user links the conversation to a different one. */
export function InboxCustomerDialog({ task, conversation, open, onOpenChange }: InboxCustomerDialogProps) {
  const { t } = useTexts('customer-inbox')
  const [customer] = useState(conversation.customer)
  const close = () => onOpenChange(false)
  return (
    <TitledDialog open={open} onOpenChange={onOpenChange} size="md" title={t(`customer.${task}Title`)}>
      {task === 'link' ? (
        <LinkForm conversation={conversation} onClose={close} />
      ) : task === 'edit' && customer ? (
        <StoredCustomerForm customerId={customer.id} conversation={conversation} onClose={close} />
      ) : (
        <CustomerForm conversation={conversation} onClose={close} />
      )}
    </TitledDialog>
  )
}

interface FormProps {
  conversation: InboxConversation
  onClose: () => void
}

function StoredCustomerForm({ customerId, ...form }: FormProps & { customerId: string }) {
  return (
    <FreshRecord query={useCustomer(customerId)}>
      {(customer) => <CustomerForm {...form} customer={{ ...customer, id: customerId }} />}
    </FreshRecord>
  )
}

/** Creates a customer, or edits `customer` if it is given. */
function CustomerForm({ conversation, customer, onClose }: FormProps & { customer?: StoredCustomer }) {
  const { t, tOr } = useTexts('customer-inbox')
  const create = useCreateLinkedCustomer()
  const update = useUpdateLinkedCustomer()
  const isNew = !customer
  const form = useForm(customerSchema, customer ? storedValuesOf(customer) : knownValuesOf(conversation))
  const genders = [UNSPECIFIED, 'male', 'female', 'other']
  // Other systems store their own words for a gender. As an option, the word survives an edit of the name.
  const [storedGender] = useState(form.values.gender)
  // The fields keep showing the same entries when another user changes the default ones.
  const { emails, phones } = form.values
  const [shown] = useState({ email: rowKey(getDefaultRow(emails)), phone: rowKey(getDefaultRow(phones)) })

  async function save(values: CustomerValues, merge: (stored: CustomerValues) => CustomerValues) {
    if (customer)
      return update.mutateAsync({
        customerId: customer.id,
        buildInput: (stored) => customerUpdateOf(stored, merge(storedValuesOf(stored))),
      })
    const { id, customer: linked } = conversation
    if (linked?.displayName !== values.name)
      return create.mutateAsync({ conversationId: id, input: newCustomerOf(values) })
    // The customer already exists: created by an earlier attempt whose response was lost, or by another user.
    return update.mutateAsync({ customerId: linked.id, buildInput: (stored) => filledCustomerOf(stored, values) })
  }

  return (
    <Form form={form} whileSaving={customer && 'editable'} onSubmit={save} onSaved={onClose}>
      {!form.isSaving && form.values.name !== conversation.customer?.displayName && (
        <RelinkedNotice conversation={conversation} edited={customer} />
      )}
      <TextField
        {...form.field('name')}
        label={t('customer.name')}
        hint={isNew && conversation.contactHint ? t('customer.hintNote') : undefined}
      />
      <TextField
        {...form.field(`emails.${indexOfShown(shown.email, emails)}.value`)}
        type="email"
        label={t('customer.email')}
      />
      <TextField
        {...form.field(`phones.${indexOfShown(shown.phone, phones)}.value`)}
        type="tel"
        label={t('customer.phone')}
      />
      <SelectField
        {...form.field('gender')}
        label={t('customer.gender')}
        placeholder={t('customer.selectGender')}
        choices={[...new Set([...genders, storedGender])].map((value) => ({
          value,
          label: tOr(`gender.${value}`, value),
        }))}
      />
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        label={isNew ? t('customerPanel.create') : undefined}
        disabled={!form.values.name.trim()}
      />
    </Form>
  )
}

/** Warns that another user has linked the conversation to a different customer. */
function RelinkedNotice({ conversation, edited }: { conversation: InboxConversation; edited?: StoredCustomer }) {
  const { t } = useTexts('customer-inbox')
  const { customer } = conversation
  if (!customer || customer.id === edited?.id) return null
  const name = customer.displayName || customer.id
  return (
    <Alert tone="warning" icon={<CircleAlert />}>
      {edited
        ? t('customer.relinkedEdit', { name, edited: edited.display_name || edited.id })
        : t('customer.relinked', { name })}
    </Alert>
  )
}

/** The maximum number of search results in the list. */
const MAX_LISTED = 50

function LinkForm({ conversation, onClose }: FormProps) {
  const { t } = useTexts('customer-inbox')
  const link = useLinkCustomer()
  const [search, setSearch] = useState('')
  const debouncedSearch = useDebounce(search, 300)
  const { data, error, isPending, isPlaceholderData } = useCustomers({
    search: debouncedSearch || undefined,
    status: 'active',
    limit: MAX_LISTED,
    offset: 0,
  })
  const form = useForm(undefined, { customerId: '' })
  // Outdated results are hidden: they could be replaced just when the user clicks one.
  const isOutdated = debouncedSearch !== search || isPlaceholderData
  const found = isOutdated ? undefined : data?.items.length
  const failure = error ? getErrorMessage(error) : undefined
  const noneText = found === 0 ? t(search ? 'common:noMatch' : 'customer.none') : (failure ?? t('customer.loading'))
  return (
    <Form
      form={form}
      onSubmit={({ customerId }) => link.mutateAsync({ conversationId: conversation.id, customerId })}
      onSaved={onClose}
    >
      {!form.isSaving && <RelinkedNotice conversation={conversation} />}
      <div className="flex flex-col gap-1.5">
        <Label>{t('customer.search')}</Label>
        <SearchInput
          value={search}
          onChange={(text) => {
            setSearch(text)
            form.setValue('customerId', '')
          }}
          placeholder={t('customer.searchPlaceholder')}
          delay={0}
          className="sm:w-full"
        />
      </div>
      <SelectField
        {...form.field('customerId')}
        label={t('customer.customer')}
        placeholder={t(isPending ? 'customer.loading' : 'customer.select')}
        error={failure}
        hint={
          found === 0 ? (
            <span role="status">{noneText}</span>
          ) : (
            found === MAX_LISTED && t('common:part.first', { count: MAX_LISTED })
          )
        }
        choices={
          found
            ? (data?.items ?? []).map(({ id, display_name, email, phone }) => ({
                value: id,
                // Distinguishes customers of the same name, even if they have no email address.
                label: [display_name || id, email || phone].filter(Boolean).join(' · '),
              }))
            : [{ value: 'none', label: noneText, disabled: true }]
        }
      />
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        label={t('customerPanel.link')}
        disabled={!form.values.customerId}
      />
    </Form>
  )
}
