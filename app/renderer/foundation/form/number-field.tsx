import { ambiguousReadings, parseNumber } from '@/foundation/format/parse-number'
import {
  NumericField,
  type NumericFieldProps,
  type NumericFormat,
  NumericInput,
  type NumericInputProps,
} from './numeric-field'

/**
 * A field for a number. Users may type "35.000", and "12,5" if `step` is a fraction or "any". The value is undefined if
 * the field is empty, and NaN if its text isn't a number, which no form saves.
 */
export function NumberField({ step = 1, ...props }: Omit<NumericFieldProps, 'format'>) {
  return <NumericField {...props} step={step} format={formatFor(step)} />
}

/** The input of a `NumberField` without label and error message, for tables. It needs an `aria-label`. */
export function NumberInput({ step = 1, ...props }: Omit<NumericInputProps, 'format'>) {
  return <NumericInput {...props} step={step} format={formatFor(step)} />
}

const formatFor = (step: number | 'any') => (Number.isInteger(step) ? WHOLE : FRACTION)

const WHOLE: NumericFormat = {
  isWhole: true,
  parse: (text) => {
    const number = parseNumber(text, 'none')
    return number === undefined || Number.isInteger(number) ? number : Number.NaN
  },
  toDisplay: (value) => value,
  describeError: (_, t) => t('invalid.wholeNumber'),
}

const FRACTION: NumericFormat = {
  isWhole: false,
  parse: (text) => parseNumber(text, 'any'),
  toDisplay: (value) => value,
  describeError: (text, t) => {
    const meanings = ambiguousReadings(text)
    return meanings ? t('invalid.doubtful', meanings) : t('invalid.number')
  },
}
