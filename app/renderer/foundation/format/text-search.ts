/** Returns whether one of the texts contains the search text. */
type TextSearch = (...texts: (string | null | undefined)[]) => boolean

/**
 * Creates a filter for a search in texts that are already loaded: `createTextFilter(search)(order.name, order.phone)`.
 * It follows the same rules as the server: case, repeated whitespace, invisible characters and the style of quotation
 * marks don't matter, and accents only if the user typed them. So "ca phe" finds "Cà phê". An empty search matches
 * everything.
 */
export function createTextFilter(typed: string): TextSearch {
  const wanted = toSearchPattern(typed)
  if (!wanted) return () => true
  const pattern = new RegExp(wanted, 'iu')
  return (...texts) => texts.some((text) => !!text && pattern.test(decompose(text)))
}

/** Whether `typed` is the same as the whole `text`, by the rules of `createTextFilter`. */
export function isSameText(typed: string, text: string): boolean {
  const wanted = toSearchPattern(typed)
  return new RegExp(`^${AROUND}${wanted && wanted + AROUND}$`, 'iu').test(decompose(text))
}

/**
 * Returns the source of a regular expression for decomposed texts (NFD). It is empty if `typed` has no visible
 * characters.
 */
export function toSearchPattern(typed: string): string {
  const letters = decompose(typed.replace(/[\p{Cf}\p{Default_Ignorable_Code_Point}]/gu, ''))
  const parts = [...letters.replace(/[\s\u2800]+/g, ' ').trim()].map((letter) => ALIKE[letter] ?? escaped(letter))
  return parts.map((part) => part + UNSEEN).join('')
}

/** Limited against denial of service: untrusted texts may contain thousands of these characters in a row. */
const UNSEEN = String.raw`[\p{M}\p{Cf}\p{Default_Ignorable_Code_Point}]{0,9}`
const AROUND = String.raw`[\s\u2800\p{M}\p{Cf}\p{Default_Ignorable_Code_Point}]*`

const ALIKE: Partial<Record<string, string>> = {
  ' ': String.raw`[\s\u2800]+`,
  d: '[dđ]',
  D: '[dđ]',
  ...Object.fromEntries([..."'‘’"].map((mark) => [mark, "['‘’]"])),
  ...Object.fromEntries([...'"“”'].map((mark) => [mark, '["“”]'])),
}

function escaped(letter: string): string {
  return letter.replace(/[\^$\\.*+?()[\]{}|/]/, String.raw`\$&`)
}

/** Moves the tone mark to the first vowel: "hoà" and "hòa" are two spellings of the same word. */
function decompose(text: string): string {
  return text.normalize('NFD').replace(/([ou])([aey])([\u0300\u0301\u0303\u0309\u0323])/gi, '$1$3$2')
}
