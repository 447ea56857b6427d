import { CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { rowKey } from '@/foundation/data/row-keys'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { ChoiceField, TextField } from '@/foundation/form/fields'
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
  knownValuesOf,
  leadOf,
  newCustomerOf,
  placeOf,
  type StoredCustomer,
  storedValuesOf,
  UNSPECIFIED,
} from './customer-values'

/** What is done about the customer of a conversation. */
export type CustomerTask = 'create' | 'edit' | 'link'

interface InboxCustomerDialogProps {
  task: CustomerTask
  conversation: InboxConversation
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** Belongs to the customer it was opened for, also when a colleague links the conversation to another one meanwhile. */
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

/** Makes a customer of somebody unknown, or edits the one who is given. */
function CustomerForm({ conversation, customer, onClose }: FormProps & { customer?: StoredCustomer }) {
  const { t, tOr } = useTexts('customer-inbox')
  const create = useCreateLinkedCustomer()
  const update = useUpdateLinkedCustomer()
  const isNew = !customer
  const form = useForm(customerSchema, customer ? storedValuesOf(customer) : knownValuesOf(conversation))
  const genders = [UNSPECIFIED, 'male', 'female', 'other']
  // Other systems store words of their own, which an edit of the name must not take away.
  const [storedGender] = useState(form.values.gender)
  // The fields stay with their entries while a colleague makes others the default ones.
  const { emails, phones } = form.values
  const [shown] = useState({ email: rowKey(leadOf(emails)), phone: rowKey(leadOf(phones)) })

  async function save(values: CustomerValues, over: (stored: CustomerValues) => CustomerValues) {
    if (customer)
      return update.run({
        customerId: customer.id,
        inputOver: (now) => customerUpdateOf(now, over(storedValuesOf(now))),
      })
    const { id, customer: linked } = conversation
    if (linked?.displayName !== values.name) return create.run({ conversationId: id, input: newCustomerOf(values) })
    // An earlier press has made the customer, and its answer was lost; or a colleague has.
    return update.run({ customerId: linked.id, inputOver: (now) => filledCustomerOf(now, values) })
  }

  return (
    <Form form={form} takes={customer && 'edits'} onSubmit={save} onSaved={onClose}>
      {!form.isSaving && form.values.name !== conversation.customer?.displayName && (
        <RelinkedNotice conversation={conversation} edited={customer} />
      )}
      <TextField
        {...form.field('name')}
        label={t('customer.name')}
        hint={isNew && conversation.contactHint ? t('customer.hintNote') : undefined}
      />
      <TextField
        {...form.field(`emails.${placeOf(shown.email, emails)}.value`)}
        type="email"
        label={t('customer.email')}
      />
      <TextField
        {...form.field(`phones.${placeOf(shown.phone, phones)}.value`)}
        type="tel"
        label={t('customer.phone')}
      />
      <ChoiceField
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

/** Tells who works on a customer that a colleague has linked the conversation to somebody else. */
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

/** Of those that the search finds. */
const MOST_LISTED = 50

function LinkForm({ conversation, onClose }: FormProps) {
  const { t } = useTexts('customer-inbox')
  const link = useLinkCustomer()
  const [search, setSearch] = useState('')
  const asked = useDebounce(search, 300)
  const { data, error, isPending, isPlaceholderData } = useCustomers({
    search: asked || undefined,
    status: 'active',
    limit: MOST_LISTED,
    offset: 0,
  })
  const form = useForm(undefined, { customerId: '' })
  // Others will stand in the places of those that a former text has found, maybe under a finger that is on its way.
  const areOld = asked !== search || isPlaceholderData
  const found = areOld ? undefined : data?.items.length
  const failure = error ? getErrorMessage(error) : undefined
  const noneText = found === 0 ? t(search ? 'common:noMatch' : 'customer.none') : (failure ?? t('customer.loading'))
  return (
    <Form
      form={form}
      onSubmit={({ customerId }) => link.run({ conversationId: conversation.id, customerId })}
      onSaved={onClose}
    >
      {!form.isSaving && <RelinkedNotice conversation={conversation} />}
      <div className="flex flex-col gap-1.5">
        <Label>{t('customer.search')}</Label>
        <SearchInput
          value={search}
          onChange={(text) => {
            setSearch(text)
            form.set('customerId', '')
          }}
          placeholder={t('customer.searchPlaceholder')}
          delay={0}
          className="sm:w-full"
        />
      </div>
      <ChoiceField
        {...form.field('customerId')}
        label={t('customer.customer')}
        placeholder={t(isPending ? 'customer.loading' : 'customer.select')}
        error={failure}
        hint={
          found === 0 ? (
            <span role="status">{noneText}</span>
          ) : (
            found === MOST_LISTED && t('common:part.first', { count: MOST_LISTED })
          )
        }
        choices={
          found
            ? (data?.items ?? []).map(({ id, display_name, email, phone }) => ({
                value: id,
                // Two people of one name are told apart also where neither has an e-mail address.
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
