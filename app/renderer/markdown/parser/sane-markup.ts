import { gfm } from 'micromark-extension-gfm'
import type { Construct, Extension, State, TokenizeContext } from 'micromark-util-types'

/**
 * Keeps texts made to hold up the page from doing so. The parser's work grows with the square of the marks within one
 * paragraph, and worse with quotes and lists inside each other: of both it gets as much as anybody writes.
 */
export function saneMarkup(): Extension {
  return {
    text: Object.fromEntries(Array.from('*_~[]!<', (mark) => [mark.charCodeAt(0), surplusMarks])),
    document: Object.fromEntries(Array.from('>*+-[0123456789', (mark) => [mark.charCodeAt(0), tooDeep])),
  }
}

const MOST_MARKS = 1_000
const LONGEST_MARK = 40
const WIDEST_NESTING = 100

const marksIn = new WeakMap<TokenizeContext, number>()

/** Makes text of the marks beyond the first thousand in a paragraph, and of very long ones. */
const surplusMarks: Construct = {
  partial: true,
  tokenize(effects, ok, nok) {
    const count = (marksIn.get(this) ?? 0) + 1
    marksIn.set(this, count)
    let length = 0
    const begin: State = (mark) => {
      const consume: State = (code) => {
        if (code !== mark) {
          effects.exit('data')
          return (count > MOST_MARKS || length > LONGEST_MARK ? ok : nok)(code)
        }
        length += 1
        effects.consume(code)
        return consume
      }
      effects.enter('data')
      return consume(mark)
    }
    return begin
  },
}

/** Refuses a text with quotes or lists so deep inside each other that they begin this far to the right. */
const tooDeep: Construct = {
  partial: true,
  tokenize(_effects, _ok, nok) {
    if (this.now().column > WIDEST_NESTING) throw new Error('The text has too many quotes or lists inside each other')
    return nok
  },
}

/**
 * The common extensions, but without looking for a mail address at each word, which takes most of the parser's time in
 * long texts. The addresses are found afterwards.
 */
export function quickGfm(): Extension {
  const syntax = gfm()
  const [mail] = [syntax.text?.['a'.charCodeAt(0)]].flat()
  const text = Object.entries(syntax.text ?? {}).map(([code, constructs]) => [
    code,
    [constructs].flat().flatMap((construct) => {
      if (!construct || construct === mail) return []
      return construct.name?.endsWith('Autolink') ? boundedAddress(construct) : construct
    }),
  ])
  return { ...syntax, text: Object.fromEntries(text) }
}

/** Many times what the addresses of a very long paragraph need. */
const MOST_STEPS = 1_000_000

const stepsIn = new WeakMap<TokenizeContext, { count: number }>()

/**
 * At each mark in an address the parser looks how many more follow, and at each "www." in a word how the word ends. It
 * refuses a paragraph made of nothing else.
 */
function boundedAddress(address: Construct): Construct {
  return {
    ...address,
    tokenize(effects, ok, nok) {
      const steps = stepsIn.get(this) ?? { count: 0 }
      stepsIn.set(this, steps)
      let isOver = false
      const thenOver =
        (after: State): State =>
        (code) => {
          isOver = true
          return after(code)
        }
      const counted =
        (state: State): State =>
        (code) => {
          steps.count += 1
          if (steps.count > MOST_STEPS) throw new Error('The addresses of a paragraph take too long to read')
          const next = state(code)
          return isOver || !next ? next : counted(next)
        }
      return counted(address.tokenize.call(this, effects, thenOver(ok), thenOver(nok)))
    },
  }
}
