import { rowKey } from '@/foundation/data/row-keys'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { addEntry, type CustomerFormValues, makeDefault } from './customer-form-values'
import { DefaultButton, EntryList, RemoveButton } from './entry-list'

type Rows = CustomerFormValues['shipping_addresses']

interface AddressFieldsProps {
  rows: Rows
  onChange: (rows: Rows) => void
}

const EMPTY = { recipient_name: '', recipient_phone: '', address: '', province: '', district: '', commune: '' }

/** Edits the customer's shipping addresses. */
export function AddressFields({ rows, onChange }: AddressFieldsProps) {
  const { t } = useTexts('customers')
  return (
    <EntryList
      title={t('sections.shippingAddresses')}
      addLabel={t('form.addAddress')}
      onAdd={() => onChange(addEntry(rows, EMPTY))}
    >
      {rows.length === 0 && <p className="text-muted-foreground text-sm">{t('sections.noShippingAddresses')}</p>}
      {rows.map((row, index) => {
        const field = (name: keyof typeof EMPTY, label: string, type?: 'tel') => (
          <Input
            type={type}
            autoComplete="off"
            aria-label={label}
            placeholder={label}
            value={row[name]}
            onChange={({ target }) =>
              onChange(rows.map((one, position) => (position === index ? { ...one, [name]: target.value } : one)))
            }
          />
        )
        return (
          <div
            ref={passFocusToNextRow}
            key={rowKey(row)}
            className="flex flex-col gap-2 rounded-md border border-border p-3"
          >
            <div className="flex flex-wrap gap-2">
              <div className="grid min-w-60 flex-1 gap-2 sm:grid-cols-2">
                {field('recipient_name', t('form.recipientName'))}
                {field('recipient_phone', t('form.recipientPhone'), 'tel')}
              </div>
              <DefaultButton isDefault={row.is_default} onClick={() => onChange(makeDefault(rows, index))} />
              <RemoveButton
                label={t('form.removeAddress')}
                entry={row.address}
                onClick={() => onChange(rows.toSpliced(index, 1))}
              />
            </div>
            {field('address', t('form.street'))}
            <div className="grid gap-2 sm:grid-cols-3">
              {field('province', t('form.province'))}
              {field('district', t('form.district'))}
              {field('commune', t('form.commune'))}
            </div>
          </div>
        )
      })}
    </EntryList>
  )
}
