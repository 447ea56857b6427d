import { minorToMajor, readMoney } from '@/foundation/format/minor-money'
import { bothMeanings } from '@/foundation/format/read-number'
import { type Figure, FigureField, type FigureFieldProps, FigureInput, type FigureInputProps } from './figure-field'
import type { FieldBinding } from './use-form'

interface Currency {
  currency: string
}

/** An amount as people write it ("19.99", "150.000"), in the currency's smallest unit, as are the steps and limits. */
export function MoneyField({ currency, ...props }: Omit<FigureFieldProps, 'figure'> & Currency) {
  return <FigureField {...props} figure={moneyIn(currency)} />
}

/** For tables, whose headings name it, with an `aria-label`. */
export function MoneyInput({ currency, ...props }: Omit<FigureInputProps, 'figure'> & Currency) {
  return <FigureInput {...props} figure={moneyIn(currency)} />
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

function moneyIn(currency: string): Figure {
  const isWhole = minorToMajor(1, currency) === 1
  return {
    isWhole,
    read: (text) => readMoney(text, currency),
    show: (amount) => minorToMajor(amount, currency),
    problemOf: (text, t) => {
      const meanings = !isWhole && bothMeanings(text)
      return meanings ? t('invalid.doubtful', meanings) : t('invalid.amount')
    },
  }
}
