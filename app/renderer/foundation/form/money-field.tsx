import { minorToMajor, readMoney } from '@/foundation/format/minor-money'
import { bothMeanings } from '@/foundation/format/read-number'
import { type Figure, FigureField, type FigureFieldProps, FigureInput, type FigureInputProps } from './figure-field'
import type { FieldBinding } from './use-form'

interface Currency {
  currency: string
}

interface Money extends Currency {
  /** The amount is kept as it is typed: 19.99 for $19.99. */
  asTyped?: boolean
}

/** An amount as people write it ("19.99", "150.000"), in the currency's smallest unit, as are the steps and limits. */
export function MoneyField({ currency, asTyped, ...props }: Omit<FigureFieldProps, 'figure'> & Money) {
  return <FigureField {...props} figure={moneyIn(currency, asTyped)} />
}

/** For tables, whose headings name it, with an `aria-label`. */
export function MoneyInput({ currency, asTyped, ...props }: Omit<FigureInputProps, 'figure'> & Money) {
  return <FigureInput {...props} figure={moneyIn(currency, asTyped)} />
}

type TypedMoneyFieldProps = Omit<FigureFieldProps, 'figure' | 'value' | 'onChange'> & FieldBinding<string> & Currency

/** Keeps the text itself, in whole units, for an amount whose currency may still change. */
export function TypedMoneyField({ value, onChange, currency, ...props }: TypedMoneyFieldProps) {
  const amount = readMoney(value, currency)
  return (
    <MoneyField
      {...props}
      currency={currency}
      value={amount}
      onChange={(_, text) => onChange(text)}
      // As it is shown from then on: "5.000" may mean something else in the next currency.
      onBlur={() => amount && onChange(String(minorToMajor(amount, currency)))}
    />
  )
}

function moneyIn(currency: string, asTyped = false): Figure {
  const isWhole = minorToMajor(1, currency) === 1
  return {
    isWhole,
    read(text) {
      const amount = readMoney(text, currency)
      return asTyped && amount ? minorToMajor(amount, currency) : amount
    },
    show: (amount) => (asTyped ? amount : minorToMajor(amount, currency)),
    problemOf: (text, t) => {
      const meanings = !isWhole && bothMeanings(text)
      return meanings ? t('invalid.doubtful', meanings) : t('invalid.amount')
    },
  }
}
