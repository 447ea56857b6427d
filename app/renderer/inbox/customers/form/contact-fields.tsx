import { rowKey } from '@/foundation/data/row-keys'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { passFocusToNextRow } from '@/foundation/ui/restore-focus'
import { addEntry, type CustomerFormValues, makeDefault } from './customer-form-values'
import { DefaultButton, EntryList, RemoveButton } from './entry-list'

type Rows = CustomerFormValues['phones']

interface ContactFieldsProps {
  kind: 'phone' | 'email'
  rows: Rows
  onChange: (rows: Rows) => void
}

const KINDS = {
  phone: { title: 'fields.phones', add: 'form.addPhone', remove: 'form.removePhone', placeholder: '0912345678' },
  email: { title: 'fields.emails', add: 'form.addEmail', remove: 'form.removeEmail', placeholder: 'name@example.com' },
} as const

/** Edits the customer's phone numbers or email addresses. */
export function ContactFields({ kind, rows, onChange }: ContactFieldsProps) {
  const { t } = useTexts('customers')
  const texts = KINDS[kind]
  const change = (index: number, changes: Partial<Rows[number]>) =>
    onChange(rows.map((row, position) => (position === index ? { ...row, ...changes } : row)))
  return (
    <EntryList
      title={t(texts.title)}
      addLabel={t(texts.add)}
      onAdd={() => onChange(addEntry(rows, { value: '', label: '' }))}
    >
      {rows.map((row, index) => (
        <div ref={passFocusToNextRow} key={rowKey(row)} className="flex flex-wrap items-center gap-2">
          <Input
            type={kind === 'phone' ? 'tel' : 'email'}
            autoComplete="off"
            aria-label={t(`form.${kind}`)}
            placeholder={texts.placeholder}
            className="min-w-40 flex-1 max-sm:basis-full"
            value={row.value}
            onChange={({ target }) => change(index, { value: target.value })}
          />
          <Input
            aria-label={t('form.label')}
            placeholder={t('form.labelPlaceholder')}
            className="min-w-28 flex-1"
            value={row.label}
            onChange={({ target }) => change(index, { label: target.value })}
          />
          <DefaultButton isDefault={row.is_default} onClick={() => onChange(makeDefault(rows, index))} />
          {rows.length > 1 && (
            <RemoveButton
              label={t(texts.remove)}
              entry={row.value}
              onClick={() => onChange(rows.toSpliced(index, 1))}
            />
          )}
        </div>
      ))}
    </EntryList>
  )
}
