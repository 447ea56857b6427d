import { math } from 'micromark-extension-math'
import type { Construct, Extension, State, TokenizeContext } from 'micromark-util-types'

/**
 * The TeX syntax extension, adapted so that prices aren't formulas: there must be no space inside the dollar signs and
 * no digit after them. So "$5 and $10" contains no formula, but "$x + y$" does.
 */
export function mathWithPrices(): Extension {
  const syntax = math()
  const inline = syntax.text?.[DOLLAR] as Construct
  return {
    ...syntax,
    text: {
      [DOLLAR]: {
        ...inline,
        tokenize(this: TokenizeContext, effects, ok, nok) {
          const start = this.now()
          const end: State = (next) => {
            const formula = this.sliceSerialize({ start, end: this.now() })
            return (isPrice(formula, next) ? nok : ok)(next)
          }
          return inline.tokenize.call(this, effects, end, nok)
        },
      },
    },
  }
}

const DOLLAR = 36

function isPrice(formula: string, next: number | null): boolean {
  if (formula.startsWith('$$')) return false
  return /^\$\s|\s\$$/.test(formula) || (next !== null && next >= 48 && next <= 57)
}
