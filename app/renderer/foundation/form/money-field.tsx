import { type ComponentProps, type KeyboardEvent, useRef, useState } from 'react'
import { Field, WithUnit } from '@/foundation/form/fields'
import type { FieldBinding } from '@/foundation/form/use-form'
import { minorToMajor, readMoney } from '@/foundation/format/minor-money'
import { useTexts } from '@/foundation/texts/use-texts'
import { Input } from '@/foundation/ui/input'

interface MoneyInputProps extends Omit<AmountInputProps, 'value' | 'onChange' | 'step'> {
  /** In the currency's smallest unit. Nothing while the field is empty, NaN while it holds no amount. */
  value: number | undefined
  onChange: (value: number | undefined) => void
  currency: string
  /** What the arrow keys add and take off, in the same unit. */
  step?: number
}

/** Takes an amount as people write it ("19.99", "150.000"). For tables, whose headings name it, with an `aria-label`. */
export function MoneyInput({ value, onChange, currency, step, onTyping, ...props }: MoneyInputProps) {
  const [typed, setTyped] = useState('')
  const [isTyping, setTyping] = useState(false)
  const isUnreadable = Number.isNaN(value)
  const stored = value === undefined || isUnreadable ? '' : String(minorToMajor(value, currency))

  function takeStep(event: KeyboardEvent<HTMLInputElement>) {
    props.onKeyDown?.(event)
    const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key]
    if (!step || !direction) return
    event.preventDefault()
    setTyping(false)
    onChange(Math.max(0, (value || 0) + direction * step))
  }
  return (
    <AmountInput
      {...(step && { role: 'spinbutton', 'aria-valuemin': 0, 'aria-valuenow': value || 0 })}
      {...props}
      aria-invalid={props['aria-invalid'] || (isUnreadable && !isTyping) || undefined}
      // The text stays while somebody types, and for as long as it says no amount.
      value={isTyping || isUnreadable ? typed : stored}
      onChange={({ target }) => {
        setTyped(target.value)
        onChange(readMoney(target.value, currency))
      }}
      onTyping={(next) => {
        setTyping(next)
        onTyping?.(next)
      }}
      onKeyDown={takeStep}
    />
  )
}

type MoneyFieldProps = Omit<ComponentProps<typeof Field>, 'children' | 'group'> &
  FieldBinding<number | undefined> &
  Pick<MoneyInputProps, 'currency' | 'placeholder' | 'step'> & {
    /** Stands at the end of the field. */
    unit?: string
  }

/** Says by itself that a text is no amount; the NaN it reports is for the form to refuse. */
export function MoneyField({ value, onChange, currency, placeholder, step, unit, error, ...field }: MoneyFieldProps) {
  const { problem, onTyping } = useAmountProblem(value, error)
  return (
    <Field {...field} error={problem}>
      {(control) => (
        <WithUnit unit={unit}>
          <MoneyInput
            {...control}
            className={unit && 'pr-12'}
            value={value}
            onChange={onChange}
            currency={currency}
            placeholder={placeholder}
            step={step}
            onTyping={onTyping}
          />
        </WithUnit>
      )}
    </Field>
  )
}

type TypedMoneyFieldProps = Omit<MoneyFieldProps, 'value' | 'onChange' | 'step' | 'unit'> & FieldBinding<string>

/** Keeps the text itself, in whole units, for an amount whose currency may still change. */
export function TypedMoneyField({ value, onChange, currency, placeholder, error, ...field }: TypedMoneyFieldProps) {
  const { problem, onTyping } = useAmountProblem(readMoney(value, currency), error)
  return (
    <Field {...field} error={problem}>
      {(control) => (
        <AmountInput
          {...control}
          value={value}
          placeholder={placeholder}
          onTyping={onTyping}
          onChange={({ target }) => onChange(target.value)}
        />
      )}
    </Field>
  )
}

/** Half an amount can't be read yet: nobody is told so before the text is whole. */
function useAmountProblem(amount: number | undefined, error: string | undefined) {
  const { t } = useTexts('common')
  const [isTyping, onTyping] = useState(false)
  const isUnreadable = Number.isNaN(amount)
  const problem = error ?? (isUnreadable ? t('invalid.amount') : undefined)
  return { problem: isUnreadable && isTyping ? undefined : problem, onTyping }
}

interface AmountInputProps extends ComponentProps<'input'> {
  /** Told when somebody begins to type, and when the text is whole. */
  onTyping?: (isTyping: boolean) => void
}

/** The text of an amount. Whoever comes to it finds it selected, so that what is typed takes its place. */
function AmountInput({ onTyping, onChange, onKeyDown, onBlur, ...props }: AmountInputProps) {
  const isPressed = useRef(false)
  return (
    <Input
      inputMode="decimal"
      autoComplete="off"
      {...props}
      onChange={(event) => {
        onTyping?.(true)
        onChange?.(event)
      }}
      onKeyDown={(event) => {
        if (event.key === 'Enter') onTyping?.(false)
        onKeyDown?.(event)
      }}
      // A press sets the cursor, or marks a part, after the field has got the focus: its end is the time to select.
      onMouseDown={({ currentTarget }) => {
        isPressed.current = document.activeElement !== currentTarget
      }}
      onFocus={({ currentTarget }) => isPressed.current || currentTarget.select()}
      onMouseUp={({ currentTarget }) => {
        if (isPressed.current && currentTarget.selectionStart === currentTarget.selectionEnd) currentTarget.select()
        isPressed.current = false
      }}
      onBlur={(event) => {
        isPressed.current = false
        onTyping?.(false)
        onBlur?.(event)
      }}
    />
  )
}
