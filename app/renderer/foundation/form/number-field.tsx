import { bothMeanings, readNumber } from '@/foundation/format/read-number'
import { type Figure, FigureField, type FigureFieldProps, FigureInput, type FigureInputProps } from './figure-field'

/**
 * A field for a number. Users may type "35.000", and "12,5" if `step` is a fraction or "any". The value is undefined if
 * the field is empty, and NaN if its text isn't a number, which no form saves.
 */
export function NumberField({ step = 1, ...props }: Omit<FigureFieldProps, 'format'>) {
  return <FigureField {...props} step={step} format={formatFor(step)} />
}

/** The input of a `NumberField` without label and error message, for tables. It needs an `aria-label`. */
export function NumberInput({ step = 1, ...props }: Omit<FigureInputProps, 'format'>) {
  return <FigureInput {...props} step={step} format={formatFor(step)} />
}

const formatFor = (step: number | 'any') => (Number.isInteger(step) ? WHOLE : FRACTION)

const WHOLE: Figure = {
  isWhole: true,
  read: (text) => {
    const number = readNumber(text, 'none')
    return number === undefined || Number.isInteger(number) ? number : Number.NaN
  },
  show: (value) => value,
  problemOf: (_, t) => t('invalid.wholeNumber'),
}

const FRACTION: Figure = {
  isWhole: false,
  read: (text) => readNumber(text, 'any'),
  show: (value) => value,
  problemOf: (text, t) => {
    const meanings = bothMeanings(text)
    return meanings ? t('invalid.doubtful', meanings) : t('invalid.number')
  },
}
