/** What a field holds before and after the place of a paste. */
export const ALONE = { before: '', after: '' }

/**
 * An address, a number, a key or a search as it was meant when somebody copied it from a chat or a table: without the
 * blanks around it, and without marks that nobody sees.
 */
export function pastedText(copied: string, { before, after } = ALONE): string {
  const line = copied.normalize('NFC').replace(/\r?\n|(?!\uFEFF)[\s\u2800]/g, ' ')
  // Emoji are joined by such marks.
  const text = /\p{Extended_Pictographic}/u.test(line) ? line : line.replace(UNSEEN, '')
  // Between two words a blank has its place.
  const start = before ? text : text.trimStart()
  return after ? start : start.trimEnd()
}

/** A secret or the like: blanks are part of it, also at its ends, but no marks and no breaks of the lines around it. */
export function pastedVerbatim(copied: string): string {
  return pastedText(copied.replace(/^[\r\n]+|[\r\n]+$/g, ''), { before: ' ', after: ' ' })
}

const UNSEEN = /[\p{Cc}\p{Cf}\p{Default_Ignorable_Code_Point}]/gu
