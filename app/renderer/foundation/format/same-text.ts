/** Whether one of the texts holds what is looked for. */
type TextSearch = (...texts: (string | null | undefined)[]) => boolean

/**
 * Finds texts as people read them: accents count only where some were typed, and neither capitals, runs of blanks,
 * invisible marks nor curled quotation marks do. "ca phe" finds "Cà phê", as the server's searches do. Nothing finds
 * all.
 */
export function searchTexts(typed: string): TextSearch {
  const wanted = textPattern(typed)
  if (!wanted) return () => true
  const pattern = new RegExp(wanted, 'iu')
  return (...texts) => texts.some((text) => !!text && pattern.test(decompose(text)))
}

/** Whether somebody has typed the whole text, by the same rules. */
export function isTyped(typed: string, text: string): boolean {
  const wanted = textPattern(typed)
  return new RegExp(`^${AROUND}${wanted && wanted + AROUND}$`, 'iu').test(decompose(text))
}

/** For a text whose letters and accents stand apart (NFD). Empty for what nobody can see. */
export function textPattern(typed: string): string {
  const letters = decompose(typed.replace(/[\p{Cf}\p{Default_Ignorable_Code_Point}]/gu, ''))
  const parts = [...letters.replace(/[\s\u2800]+/g, ' ').trim()].map((letter) => ALIKE[letter] ?? escaped(letter))
  return parts.map((part) => part + UNSEEN).join('')
}

/** Limited, since strangers' texts may hold thousands of them in a row. */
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

/** "hoà" and "hòa" are the same word: its tone stands with the first vowel. */
function decompose(text: string): string {
  return text.normalize('NFD').replace(/([ou])([aey])([\u0300\u0301\u0303\u0309\u0323])/gi, '$1$3$2')
}
