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
    [constructs].flat().filter((construct) => construct !== mail),
  ])
  return { ...syntax, text: Object.fromEntries(text) }
}
