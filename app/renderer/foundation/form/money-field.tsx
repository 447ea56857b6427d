import { type ComponentProps, useState } from 'react'
import { Field } from '@/foundation/form/fields'
import type { FieldBinding } from '@/foundation/form/use-form'
import { minorToMajor, readMoney } from '@/foundation/format/minor-money'
import { Input } from '@/foundation/ui/input'

interface MoneyInputProps extends Omit<ComponentProps<'input'>, 'value' | 'onChange'> {
  /** In the currency's smallest unit. Nothing while the field is empty, NaN while it holds no amount. */
  value: number | undefined
  onChange: (value: number | undefined) => void
  currency: string
}

/** Takes an amount as people write it ("19.99", "150.000"). For tables, whose headings name it, with an `aria-label`. */
export function MoneyInput({ value, onChange, currency, onBlur, ...props }: MoneyInputProps) {
  const [typed, setTyped] = useState({ text: '', isBeing: false })
  const isUnreadable = Number.isNaN(value)
  const stored = value === undefined || isUnreadable ? '' : String(minorToMajor(value, currency))
  return (
    <Input
      inputMode="decimal"
      autoComplete="off"
      aria-invalid={isUnreadable || undefined}
      {...props}
      // The text stays while somebody types, and for as long as it says no amount.
      value={typed.isBeing || isUnreadable ? typed.text : stored}
      onChange={({ target }) => {
        setTyped({ text: target.value, isBeing: true })
        onChange(readMoney(target.value, currency))
      }}
      onBlur={(event) => {
        setTyped({ ...typed, isBeing: false })
        onBlur?.(event)
      }}
    />
  )
}

type MoneyFieldProps = Omit<ComponentProps<typeof Field>, 'children' | 'group'> &
  FieldBinding<number | undefined> &
  Pick<MoneyInputProps, 'currency' | 'placeholder'>

export function MoneyField({ value, onChange, currency, placeholder, ...field }: MoneyFieldProps) {
  return (
    <Field {...field}>{(control) => <MoneyInput {...control} {...{ value, onChange, currency, placeholder }} />}</Field>
  )
}
