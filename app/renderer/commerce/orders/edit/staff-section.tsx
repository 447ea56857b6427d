import { Field, SelectField, TextField } from '@/foundation/form/fields'
import { TagsField } from '@/foundation/form/tags-field'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/foundation/ui/select'
import { Switch } from '@/foundation/ui/switch'
import { useStaffChoices } from '@/inbox/customers/use-staff'
import { ORDER_STATUSES } from '../order-status'
import { FieldGrid, FormSection } from './form-section'
import type { OrderSectionProps } from './order-form-values'

const ORDER_SOURCE_SUGGESTIONS = ['Facebook', 'Shopee', 'TikTok', 'Website', 'Zalo', 'Tại quầy (POS)', 'Hotline']

/** The sales channel, the status, the staff and the tags of an order. */
export function StaffSection({ form }: OrderSectionProps) {
  const { t } = useTexts('orders')
  const inStore = form.field('received_at_shop')
  const tags = form.field('tags')
  return (
    <FormSection title={t('form.staffSection')} subtitle={t('form.sourcePlaceholder')}>
      <FieldGrid>
        <Field label={t('form.salesMode')}>
          {(control) => (
            <span className="flex h-control items-center gap-2.5 text-sm">
              <Switch {...control} checked={inStore.value} onCheckedChange={inStore.onChange} />
              {t(inStore.value ? 'form.salesModeInStore' : 'form.salesModeOnline')}
            </span>
          )}
        </Field>
        <TextField
          {...form.field('custom_id')}
          spellCheck={false}
          label={t('form.customCode')}
          placeholder={t('form.customCodePlaceholder')}
        />
        <SelectField
          {...form.field('status')}
          label={t('form.status')}
          choices={ORDER_STATUSES.map((value) => ({ value, label: t(`statuses.${value}`) }))}
        />
        <SourceField {...form.field('account_name')} />
        {STAFF_FIELDS.map((field) => (
          <StaffField key={field.name} form={form} {...field} />
        ))}
      </FieldGrid>
      <TagsField
        {...tags}
        onChange={(typed) => tags.onChange([...new Set(typed)])}
        label={t('form.tags')}
        placeholder={t('form.tagsPlaceholder')}
        addLabel={t('common:add')}
        removeLabel={(tag) => t('form.removeTag', { tag })}
      />
    </FormSection>
  )
}

function SourceField({ value, onChange }: FieldBinding<string>) {
  const { t } = useTexts('orders')
  return (
    <Field label={t('form.source')}>
      {(control) => (
        <div className="flex gap-2">
          <Input
            {...control}
            value={value}
            placeholder={t('form.sourcePlaceholder')}
            autoComplete="off"
            onChange={(event) => onChange(event.target.value)}
          />
          <Select value={ORDER_SOURCE_SUGGESTIONS.includes(value) ? value : ''} onValueChange={onChange}>
            <SelectTrigger aria-label={t('form.sourceSuggestions')} className="w-28 shrink-0">
              <SelectValue placeholder={t('form.sourceSuggestions')} />
            </SelectTrigger>
            <SelectContent>
              {ORDER_SOURCE_SUGGESTIONS.map((source) => (
                <SelectItem key={source} value={source}>
                  {source}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        </div>
      )}
    </Field>
  )
}

const STAFF_FIELDS = [
  { name: 'assigning_seller_name', label: 'form.sellerStaff', placeholder: 'form.sellerPlaceholder' },
  { name: 'assigning_care_name', label: 'form.careStaff', placeholder: 'form.carePlaceholder' },
  { name: 'marketer_name', label: 'form.marketer', placeholder: 'form.marketerPlaceholder' },
] as const

function StaffField({
  form,
  name,
  label,
  placeholder,
}: Pick<OrderSectionProps, 'form'> & (typeof STAFF_FIELDS)[number]) {
  const { t } = useTexts('orders')
  const field = form.field(name)
  const { staff, loading, serverSearch } = useStaffChoices(field.value)
  const isMarketer = name === 'marketer_name'
  return (
    <SelectField
      {...field}
      label={t(label)}
      placeholder={t(placeholder)}
      disabled={loading}
      noneLabel={t(isMarketer ? 'form.unassigned' : 'form.nobody')}
      serverSearch={serverSearch}
      choices={staff.map(({ value, account }) => ({
        value,
        label: account && !isMarketer ? `${value} (@${account})` : value,
      }))}
    />
  )
}
