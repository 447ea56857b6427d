import { gfm } from 'micromark-extension-gfm'
import type { Construct, Extension, State, TokenizeContext } from 'micromark-util-types'

/**
 * Limits delimiters and nesting against denial of service: parsing time grows quadratically with the delimiters of a
 * paragraph, and even faster with nested quotes and lists. Normal texts are far below the limits.
 */
export function limitNesting(): Extension {
  return {
    text: Object.fromEntries(Array.from('*_~[]!<', (mark) => [mark.charCodeAt(0), excessDelimiters])),
    document: Object.fromEntries(Array.from('>*+-[0123456789', (mark) => [mark.charCodeAt(0), nestingLimit])),
  }
}

const MAX_DELIMITERS = 1_000
const MAX_DELIMITER_LENGTH = 40
const MAX_NESTING_COLUMN = 100

const delimiterCounts = new WeakMap<TokenizeContext, number>()

/** Treats delimiters beyond the first thousand of a paragraph as text, and very long ones, too. */
const excessDelimiters: Construct = {
  partial: true,
  tokenize(effects, ok, nok) {
    const count = (delimiterCounts.get(this) ?? 0) + 1
    delimiterCounts.set(this, count)
    let length = 0
    const begin: State = (mark) => {
      const consume: State = (code) => {
        if (code !== mark) {
          effects.exit('data')
          return (count > MAX_DELIMITERS || length > MAX_DELIMITER_LENGTH ? ok : nok)(code)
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

/** Rejects texts whose quotes or lists are nested beyond `MAX_NESTING_COLUMN`. */
const nestingLimit: Construct = {
  partial: true,
  tokenize(_effects, _ok, nok) {
    if (this.now().column > MAX_NESTING_COLUMN)
      throw new Error('The text has too many quotes or lists inside each other')
    return nok
  },
}

/**
 * The GFM syntax extension without its search for email addresses at every word, which takes most of the parsing time
 * of long texts. `mdast-util-gfm` finds the addresses afterwards.
 */
export function fastGfm(): Extension {
  const syntax = gfm()
  const [emailAutolink] = [syntax.text?.['a'.charCodeAt(0)]].flat()
  const text = Object.entries(syntax.text ?? {}).map(([code, constructs]) => [
    code,
    [constructs].flat().flatMap((construct) => {
      if (!construct || construct === emailAutolink) return []
      return construct.name?.endsWith('Autolink') ? limitedAutolink(construct) : construct
    }),
  ])
  return { ...syntax, text: Object.fromEntries(text) }
}

/** Many times more than a very long paragraph with normal URLs needs. */
const MAX_STEPS = 1_000_000

const stepCounts = new WeakMap<TokenizeContext, { count: number }>()

/**
 * Limits the time for detecting URLs. For each punctuation mark in a URL the parser looks ahead, and for each "www." in
 * a word it searches the word's end, so a paragraph of nothing else would block the page. Such a text is rejected.
 */
function limitedAutolink(autolink: Construct): Construct {
  return {
    ...autolink,
    tokenize(effects, ok, nok) {
      const steps = stepCounts.get(this) ?? { count: 0 }
      stepCounts.set(this, steps)
      let isFinished = false
      const finishWith =
        (after: State): State =>
        (code) => {
          isFinished = true
          return after(code)
        }
      const counted =
        (state: State): State =>
        (code) => {
          steps.count += 1
          if (steps.count > MAX_STEPS) throw new Error('The addresses of a paragraph take too long to read')
          const next = state(code)
          return isFinished || !next ? next : counted(next)
        }
      return counted(autolink.tokenize.call(this, effects, finishWith(ok), finishWith(nok)))
    },
  }
}
