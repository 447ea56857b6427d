/** `blank` is whatever passes for an ordinary blank or line break and is none. */
export type HiddenKind = 'direction' | 'control' | 'blank' | 'invisible'

interface TextPart {
  text: string
  /** Then it is a single character. */
  hidden?: HiddenKind
}

/** Finds the characters of a text that nobody sees, which may make it mean something else than it seems to. */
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
/** Made when it is first needed: it knows all emoji, which takes longer than many a screen. */
let pattern: RegExp | undefined

/** Many emoji are joined from others by invisible characters, but only known ones are drawn as one picture. */
function withoutPartsOfEmoji(): RegExp {
  try {
    return new RegExp(String.raw`(\p{RGI_Emoji})|${HIDDEN}`, 'gv')
  } catch {
    // Browsers from before 2023 don't know them, and show the joints.
    return new RegExp(HIDDEN, 'gu')
  }
}
