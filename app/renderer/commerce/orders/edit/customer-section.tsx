import { TextAreaField, TextField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import type { Customer } from '@/inbox/customers/use-customers'
import { useGenderText } from '../use-gender-text'
import type { Order } from '../use-orders'
import { FieldGrid, FormSection } from './form-section'
import { customerFacts, type OrderSectionProps } from './order-form-values'
import { SearchSelect } from './search-select'
import { type ChosenCustomer, MAX_CUSTOMERS } from './use-chosen-customer'

interface CustomerSectionProps extends OrderSectionProps {
  chosen: ChosenCustomer
  order?: Order
}

/** The customer, the recipient and the notes of an order. */
export function CustomerSection({ form, chosen, order }: CustomerSectionProps) {
  const { t } = useTexts('orders')
  const genderOf = useGenderText()
  const id = form.values.customer_id
  const facts = customerFacts(id, chosen.customer, order)
  const stored = customerFacts(id, undefined, order)
  return (
    <FormSection title={t('form.customerSection')} subtitle={t('form.selectCustomer')}>
      <CustomerChoice id={id} error={form.getError('customer_id')} chosen={chosen} order={order} />
      <FieldGrid>
        <TextField {...form.field('recipient.recipient_name')} required label={t('form.recipientName')} />
        <TextField
          {...form.field('recipient.recipient_phone')}
          type="tel"
          inputMode="tel"
          required
          label={t('form.recipientPhone')}
        />
        <TextField {...form.field('recipient.address')} required label={t('form.address')} />
        <TextField {...form.field('recipient.province')} label={t('form.province')} />
        <TextField {...form.field('recipient.district')} label={t('form.district')} />
        <TextField {...form.field('recipient.commune')} label={t('form.commune')} />
      </FieldGrid>
      <p className="flex flex-wrap gap-x-6 text-muted-foreground text-sm">
        <span>
          {t('form.customerGender')}: {genderOf(facts.customer_gender || stored.customer_gender)}
        </span>
        <span>
          {t('form.customerDateOfBirth')}: {facts.customer_date_of_birth || stored.customer_date_of_birth || '-'}
        </span>
      </p>
      <div className="grid gap-x-4 gap-y-3.5 sm:grid-cols-2">
        <TextAreaField
          {...form.field('note_print')}
          rows={2}
          label={t('form.notePrint')}
          placeholder={t('form.notePrintPlaceholder')}
        />
        <TextAreaField
          {...form.field('notes')}
          rows={2}
          label={t('form.internalNote')}
          placeholder={t('form.internalNotePlaceholder')}
        />
      </div>
    </FormSection>
  )
}

interface CustomerChoiceProps {
  id: string
  error?: string
  chosen: ChosenCustomer
  order?: Order
}

function CustomerChoice({ id, error, chosen, order }: CustomerChoiceProps) {
  const { t } = useTexts('orders')
  const { listed, customer, query } = chosen
  const choices = listed.map((one) => ({ value: one.id, label: labelOf(one) }))
  // The latest search may not contain the chosen customer, but the select still has to show their name.
  if (id && !listed.some((one) => one.id === id))
    choices.unshift({ value: id, label: labelOf({ ...(customer ?? order?.customer), id }) })
  return (
    <SearchSelect
      required
      label={t('table.customer')}
      error={error}
      search={chosen.search}
      onSearch={chosen.setSearch}
      onEnter={chosen.chooseOnlyMatch}
      searchPlaceholder={t('form.searchCustomer')}
      value={id}
      onChoose={chosen.choose}
      choices={choices}
      maxResults={MAX_CUSTOMERS}
      placeholder={t('form.selectCustomerPlaceholder')}
      emptyText={t('form.customerEmpty')}
      query={query}
      isEmpty={listed.length === 0}
    />
  )
}

/** For example "Mai (0901 234 567)". The server omits empty fields. */
function labelOf({ id, display_name, phone }: Pick<Customer, 'id'> & Partial<Customer>): string {
  return [display_name || (phone ? '' : id), phone && `(${phone})`].filter(Boolean).join(' ')
}
