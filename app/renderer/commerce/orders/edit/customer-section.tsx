import { ChoiceField, Field, TextAreaField, TextField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import type { Order } from '../use-orders'
import { FieldGrid, FormSection } from './form-section'
import type { OrderSectionProps } from './order-form'
import { customerFacts } from './order-form-values'
import type { ChosenCustomer } from './use-chosen-customer'

interface CustomerSectionProps extends OrderSectionProps {
  chosen: ChosenCustomer
  order?: Order
}

/** Who buys, and who gets it. */
export function CustomerSection({ form, chosen, order }: CustomerSectionProps) {
  const { t } = useTexts('orders')
  const id = form.values.customer_id
  const facts = customerFacts(id, chosen.customer, order)
  const stored = customerFacts(id, undefined, order)
  return (
    <FormSection title={t('form.customerSection')} subtitle={t('form.selectCustomer')}>
      <div className="grid items-end gap-x-4 gap-y-2 sm:grid-cols-2">
        <Field label={`${t('table.customer')} *`}>
          {(control) => (
            <Input
              {...control}
              type="search"
              value={chosen.search}
              placeholder={t('form.searchCustomer')}
              onChange={(event) => chosen.setSearch(event.target.value)}
            />
          )}
        </Field>
        <CustomerChoice form={form} chosen={chosen} order={order} />
      </div>
      <p className="flex flex-wrap gap-x-6 text-muted-foreground text-sm">
        <span>
          {t('form.customerGender')}: {facts.customer_gender || stored.customer_gender || '-'}
        </span>
        <span>
          {t('form.customerDateOfBirth')}: {facts.customer_date_of_birth || stored.customer_date_of_birth || '-'}
        </span>
      </p>
      <FieldGrid>
        <TextField {...form.field('recipient.recipient_name')} label={`${t('form.recipientName')} *`} />
        <TextField
          {...form.field('recipient.recipient_phone')}
          type="tel"
          inputMode="tel"
          label={`${t('form.recipientPhone')} *`}
        />
        <TextField {...form.field('recipient.address')} label={`${t('form.address')} *`} />
        <TextField {...form.field('recipient.province')} label={t('form.province')} />
        <TextField {...form.field('recipient.district')} label={t('form.district')} />
        <TextField {...form.field('recipient.commune')} label={t('form.commune')} />
      </FieldGrid>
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

const NONE = '\u0000'

function CustomerChoice({ form, chosen, order }: Omit<CustomerSectionProps, 'currency'>) {
  const { t } = useTexts('orders')
  const id = form.values.customer_id
  const { listed, customer } = chosen
  const choices = listed.map((one) => ({
    value: one.id,
    label: one.phone ? `${one.display_name} (${one.phone})` : one.display_name,
  }))
  // The search may list others meanwhile; the choice stays readable.
  if (id && !listed.some((one) => one.id === id))
    choices.unshift({ value: id, label: customer?.display_name || order?.customer?.display_name || id })
  if (choices.length === 0) choices.push({ value: NONE, label: t('form.customerEmpty') })
  return (
    <ChoiceField
      name="customer_id"
      value={id}
      onChange={(next) => next !== NONE && chosen.choose(next)}
      disabled={chosen.isLoading}
      label={t('form.selectCustomerPlaceholder')}
      placeholder={t('form.selectCustomerPlaceholder')}
      choices={choices}
    />
  )
}
