import { minorToMajor, parseMoney } from '@/foundation/format/minor-money'
import { ambiguousReadings } from '@/foundation/format/parse-number'
import {
  NumericField,
  type NumericFieldProps,
  type NumericFormat,
  NumericInput,
  type NumericInputProps,
} from './numeric-field'
import type { FieldBinding } from './use-form'

interface Currency {
  currency: string
}

interface Money extends Currency {
  /** The value is in whole units instead: 19.99 for $19.99. */
  asTyped?: boolean
}

/**
 * An amount of money. Users may type "19.99" or "150.000". The value, `step`, `min` and `max` are in the currency's
 * smallest unit.
 */
export function MoneyField({ currency, asTyped, ...props }: Omit<NumericFieldProps, 'format'> & Money) {
  return <NumericField {...props} format={moneyFormat(currency, asTyped)} />
}

/** The input of a `MoneyField` without label and error message, for tables. It needs an `aria-label`. */
export function MoneyInput({ currency, asTyped, ...props }: Omit<NumericInputProps, 'format'> & Money) {
  return <NumericInput {...props} format={moneyFormat(currency, asTyped)} />
}

type TypedMoneyFieldProps = Omit<NumericFieldProps, 'format' | 'value' | 'onChange'> & FieldBinding<string> & Currency

/** A `MoneyField` whose value is the typed text, for forms in which the user can still change the currency. */
export function TypedMoneyField({ value, onChange, currency, ...props }: TypedMoneyFieldProps) {
  const amount = parseMoney(value, currency)
  return (
    <MoneyField
      {...props}
      currency={currency}
      value={amount}
      onChange={(_, text) => onChange(text)}
      // Replaces the text with the parsed number: "5.000" could mean something else in another currency.
      onBlur={() => amount && onChange(String(minorToMajor(amount, currency)))}
    />
  )
}

function moneyFormat(currency: string, asTyped = false): NumericFormat {
  const isWhole = minorToMajor(1, currency) === 1
  return {
    isWhole,
    parse(text) {
      const amount = parseMoney(text, currency)
      return asTyped && amount ? minorToMajor(amount, currency) : amount
    },
    toDisplay: (amount) => (asTyped ? amount : minorToMajor(amount, currency)),
    describeError: (text, t) => {
      const meanings = !isWhole && ambiguousReadings(text)
      return meanings ? t('invalid.doubtful', meanings) : t('invalid.amount')
    },
  }
}
