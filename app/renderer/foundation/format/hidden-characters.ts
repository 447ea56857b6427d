/** `blank`: it looks like an ordinary space or line break, but is another character. */
export type HiddenKind = 'direction' | 'control' | 'blank' | 'invisible'

interface TextPart {
  text: string
  /** Set if the part is a single hidden character. */
  hidden?: HiddenKind
}

/**
 * Splits a text into visible parts and single hidden characters. Hidden characters can make a text look harmless, such
 * as a command that the user is asked to approve.
 */
export function findHiddenCharacters(text: string): TextPart[] {
  const parts: TextPart[] = []
  let end = 0
  pattern ??= withoutPartsOfEmoji()
  for (const { 0: character, 1: emoji, index } of text.matchAll(pattern)) {
    if (emoji) continue
    if (index > end) parts.push({ text: text.slice(end, index) })
    parts.push({ text: character, hidden: kindOf(character) })
    end = index + character.length
  }
  if (end < text.length) parts.push({ text: text.slice(end) })
  return parts
}

function kindOf(character: string): HiddenKind {
  if (/\p{Bidi_Control}/u.test(character)) return 'direction'
  if (/\p{Cc}/u.test(character)) return 'control'
  return /[\p{Z}\u2800]/u.test(character) ? 'blank' : 'invisible'
}

const HIDDEN = String.raw`(?![ \n\t])[\p{Cc}\p{Cf}\p{Z}\p{Default_Ignorable_Code_Point}\u2800]`
/** Created on first use: the pattern contains all emoji, and compiling it takes longer than rendering some screens. */
let pattern: RegExp | undefined

/**
 * Many emoji are sequences joined by invisible characters. These are ignored in known sequences only, because others
 * aren't rendered as a single picture.
 */
function withoutPartsOfEmoji(): RegExp {
  try {
    return new RegExp(String.raw`(\p{RGI_Emoji})|${HIDDEN}`, 'gv')
  } catch {
    // Browsers from before 2023 don't support `\p{RGI_Emoji}`. There the joining characters are reported too.
    return new RegExp(HIDDEN, 'gu')
  }
}
