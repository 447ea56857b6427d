import { DateField } from '@/foundation/form/date-field'
import { SelectField, TextField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { FreshRecord } from '@/foundation/form/fresh-record'
import { INCOMPLETE_DATE } from '@/foundation/form/invalid-input'
import { preventEnterSubmit } from '@/foundation/form/prevent-enter-submit'
import { TagsField } from '@/foundation/form/tags-field'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Checkbox } from '@/foundation/ui/checkbox'
import { DeferredContent } from '@/foundation/ui/deferred-content'
import { Label } from '@/foundation/ui/label'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import { withOneDefault } from './contact-points'
import { AddressFields } from './form/address-fields'
import { ContactFields } from './form/contact-fields'
import { customerFormSchema } from './form/customer-form-schema'
import { buildCustomerInput, customerFormValues } from './form/customer-form-values'
import type { CustomerInput } from './use-customer-changes'
import { type Customer, useCustomer } from './use-customers'
import { useStaffChoices } from './use-staff'

interface CustomerFormDialogProps<Result> {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Omitted for a new customer. */
  customer?: Customer
  /**
   * If it rejects, the input stays. `buildInput` returns the request body; for an edit, pass it the latest stored
   * customer.
   */
  onSubmit: (buildInput: (stored?: Customer) => CustomerInput, id: string) => Promise<Result>
  /** Called after the dialog was closed. */
  onSaved?: (result: Result) => void
}

export function CustomerFormDialog<Result>({ open, onOpenChange, ...props }: CustomerFormDialogProps<Result>) {
  const { t } = useTexts('customers')
  const form = { ...props, onClose: () => onOpenChange(false) }
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="3xl"
      title={t(props.customer ? 'form.editTitle' : 'form.createTitle')}
    >
      {props.customer ? <StoredCustomerForm {...form} customer={props.customer} /> : <CustomerForm {...form} />}
    </TitledDialog>
  )
}

type CustomerFormProps<Result> = Omit<CustomerFormDialogProps<Result>, 'open' | 'onOpenChange'> & {
  onClose: () => void
}

/** Loads the customer first: the form saves the whole record, and the row of a list may be outdated. */
function StoredCustomerForm<Result>({ customer, ...form }: CustomerFormProps<Result> & { customer: Customer }) {
  return (
    <FreshRecord query={useCustomer(customer.id)}>
      {(stored) => <CustomerForm {...form} customer={stored ?? customer} />}
    </FreshRecord>
  )
}

function CustomerForm<Result>({ customer, onSubmit, onSaved, onClose }: CustomerFormProps<Result>) {
  const { t, tOr } = useTexts('customers')
  const form = useForm(customerFormSchema, customerFormValues(customer))
  const { values, stored } = form
  const { gender, date_of_birth, assigned_user_name } = values
  const { staff, serverSearch } = useStaffChoices(assigned_user_name)
  const birthDate = form.field('date_of_birth')
  const isPickable = date_of_birth === INCOMPLETE_DATE || /^(\d{4}-\d{2}-\d{2})?$/.test(date_of_birth)

  return (
    <Form
      form={form}
      whileSaving={customer && 'editable'}
      onSubmit={(values, merge) =>
        onSubmit(
          (stored) => buildCustomerInput(stored ? merge(customerFormValues(stored)) : values, stored),
          customer?.id ?? '',
        )
      }
      onSaved={(result) => {
        onClose()
        onSaved?.(result)
      }}
    >
      {/* Enter doesn't submit here: while filling in the entries, users would save an incomplete record. */}
      <fieldset className="contents" onKeyDown={preventEnterSubmit}>
        <TextField {...form.field('display_name')} required label={t('fields.displayName')} />
        <div className="grid gap-4 sm:grid-cols-2">
          <SelectField
            {...form.field('gender')}
            label={t('fields.gender')}
            placeholder={t('form.selectGender')}
            noneLabel={t('gender.unknown')}
            choices={[...new Set(['male', 'female', 'other', gender])].filter(Boolean).map((value) => ({
              value,
              label: tOr(`gender.${value}`, value),
            }))}
          />
          <TagsField {...form.field('tags')} label={t('fields.tags')} placeholder={t('form.tagsPlaceholder')} />
          <DateField
            {...birthDate}
            value={isPickable ? date_of_birth : ''}
            label={t('fields.dateOfBirth')}
            hint={isPickable ? undefined : date_of_birth}
          />
          <TextField
            {...form.field('referral_code')}
            spellCheck={false}
            label={t('fields.referralCode')}
            placeholder="REF123"
          />
          <SelectField
            {...form.field('assigned_user_name')}
            label={t('fields.assignedUserName')}
            placeholder={t('form.noStaff')}
            noneLabel={t('form.noStaff')}
            serverSearch={serverSearch}
            choices={staff.map(({ value, role }) => ({
              value,
              label: role ? `${value} (${role})` : value,
            }))}
          />
          <TextField {...form.field('level_name')} label={t('fields.levelName')} placeholder="VIP, Bạc, Vàng..." />
        </div>
        <DeferredContent height="h-65">
          <div className="flex items-center gap-2">
            <Checkbox
              id="customer-is-block"
              checked={values.is_block}
              onCheckedChange={(isBlocked) => form.setValue('is_block', isBlocked)}
            />
            <Label htmlFor="customer-is-block">{t('retail.isBlock')}</Label>
          </div>
          <ContactFields
            kind="phone"
            rows={withOneDefault(values.phones, stored.phones)}
            onChange={(rows) => form.setValue('phones', rows)}
          />
          <ContactFields
            kind="email"
            rows={withOneDefault(values.emails, stored.emails)}
            onChange={(rows) => form.setValue('emails', rows)}
          />
          <AddressFields
            rows={withOneDefault(values.shipping_addresses, stored.shipping_addresses)}
            onChange={(rows) => form.setValue('shipping_addresses', rows)}
          />
        </DeferredContent>
      </fieldset>
      <FormFooter isSaving={form.isSaving} onCancel={onClose} />
    </Form>
  )
}
