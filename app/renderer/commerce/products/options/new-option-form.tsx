import { Plus, X } from 'lucide-react'
import { Field, SelectField, TextField } from '@/foundation/form/fields'
import { splitCommaList } from '@/foundation/format/comma-list'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ChipField } from '@/foundation/ui/chip-field'
import { IconButton } from '@/foundation/ui/icon-button'
import { OPTION_KINDS } from '../product'
import { type NewOption, withKind } from './new-option'

interface NewOptionFormProps {
  option: NewOption
  onChange: (changes: Partial<NewOption>) => void
  isSaving: boolean
  onAdd: (option: NewOption) => void
  onClose: () => void
}

export function NewOptionForm({ option, onChange, isSaving, onAdd, onClose }: NewOptionFormProps) {
  const { t, language } = useTexts('product-catalog')
  const { kind, label, values, typed } = option
  const allValues = [...new Set([...values, ...splitCommaList(typed)])]
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        onAdd({ ...option, values: allValues })
      }}
      className="flex flex-col gap-4 rounded-lg border border-border bg-background p-4"
    >
      <div className="-mt-1 flex items-center gap-2">
        <Plus aria-hidden className="size-4 text-muted-foreground" />
        <h4 className="flex-1 font-medium">{t('options.addOption')}</h4>
        <IconButton label={t('common:close')} onClick={onClose}>
          <X />
        </IconButton>
      </div>
      <div className="grid gap-4 sm:grid-cols-2">
        <SelectField
          label={t('options.kind')}
          value={kind}
          onChange={(next) => onChange(withKind(option, next, language))}
          choices={OPTION_KINDS.map((value) => ({ value, label: t(`options.kinds.${value}`) }))}
        />
        <TextField
          required
          label={t('options.label')}
          placeholder={t('options.labelPlaceholder')}
          value={label}
          onChange={(next) => onChange({ label: next })}
          autoFocus
          // The label is only a suggestion. Selecting it lets the user type over it.
          onFocus={(event) => event.target.select()}
        />
      </div>
      <Field required label={t('options.values')}>
        {({ id, 'aria-required': isRequired }) => (
          <ChipField
            id={id}
            aria-required={isRequired}
            value={values}
            onChange={(next) => onChange({ values: next })}
            text={typed}
            onType={(next) => onChange({ typed: next })}
            placeholder={t('options.addValuePlaceholder')}
            renderValue={(value) => value}
          />
        )}
      </Field>
      <p className="-mt-2 text-muted-foreground text-xs">
        {t('options.valuesHintEnter')} <Key>Enter</Key> {t('options.valuesHintComma')} <Key>,</Key>{' '}
        {t('options.valuesHintExample')}
      </p>
      <div className="flex justify-end gap-2">
        <Button type="button" variant="outline" onClick={onClose}>
          {t('actions.cancel')}
        </Button>
        <Button type="submit" disabled={!label.trim() || allValues.length === 0} loading={isSaving}>
          {t('actions.add')}
        </Button>
      </div>
    </form>
  )
}

function Key({ children }: { children: string }) {
  return <kbd className="rounded-sm border border-border bg-surface px-1 font-mono">{children}</kbd>
}
