import { bothMeanings, readNumber } from '@/foundation/format/read-number'
import { type Figure, FigureField, type FigureFieldProps, FigureInput, type FigureInputProps } from './figure-field'

/**
 * A number as people write it: "35.000", and "12,5" where `step` allows fractions ("any", or a part of one). An emptied
 * field holds nothing, one with a text that says no number holds NaN, which no form saves.
 */
export function NumberField({ step = 1, ...props }: Omit<FigureFieldProps, 'figure'>) {
  return <FigureField {...props} step={step} figure={figureOf(step)} />
}

/** The control of a `NumberField`, for tables, whose headings name it: it needs an `aria-label`. */
export function NumberInput({ step = 1, ...props }: Omit<FigureInputProps, 'figure'>) {
  return <FigureInput {...props} step={step} figure={figureOf(step)} />
}

const figureOf = (step: number | 'any') => (Number.isInteger(step) ? WHOLE : FRACTION)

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
