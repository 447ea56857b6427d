import { type SyntheticEvent, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'
import { Field, type FieldTexts } from './fields'
import { INCOMPLETE_DATE } from './invalid-input'
import type { FieldBinding } from './use-form'

type DateFieldProps = FieldTexts & FieldBinding<string> & { type?: 'date' | 'datetime-local' }

/**
 * The browser's own input for a date, or a date and time. Its value is empty while a part of the date is missing. The
 * field then has the value `INCOMPLETE_DATE`, which no form saves.
 */
export function DateField({ type = 'date', value, onChange, error, ...field }: DateFieldProps) {
  const { t } = useTexts('common')
  const [isTyping, setTyping] = useState(false)
  function report({ currentTarget: { validity, value: entered } }: SyntheticEvent<HTMLInputElement>) {
    const next = validity.badInput ? INCOMPLETE_DATE : entered
    if (next !== value) onChange(next)
  }
  const isIncomplete = value === INCOMPLETE_DATE
  return (
    <Field {...field} error={isIncomplete && !isTyping ? t('invalid.date') : error}>
      {(control) => (
        <Input
          {...control}
          type={type}
          value={isIncomplete ? '' : value}
          onFocus={() => setTyping(true)}
          onChange={report}
          // Browsers fire no change event while a date is incomplete, so the field is also read on Enter and on blur.
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            setTyping(false)
            report(event)
          }}
          onBlur={(event) => {
            setTyping(false)
            report(event)
          }}
        />
      )}
    </Field>
  )
}
