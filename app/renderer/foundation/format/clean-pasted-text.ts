/** The text of an empty field before and after the cursor. */
export const NO_CONTEXT = { before: '', after: '' }

/**
 * Cleans an email address, number, key or search text that was copied from a chat or a table: removes the whitespace
 * around it and invisible characters.
 */
export function cleanPastedText(copied: string, { before, after } = NO_CONTEXT): string {
  const line = copied.normalize('NFC').replace(/\r?\n|(?!\uFEFF)[\s\u2800]/g, ' ')
  // Invisible characters join the parts of an emoji, so they must stay.
  const text = /\p{Extended_Pictographic}/u.test(line) ? line : line.replace(UNSEEN, '')
  // Next to other text, whitespace separates the words.
  const start = before ? text : text.trimStart()
  return after ? start : start.trimEnd()
}

/**
 * Cleans a pasted secret. Whitespace is part of it, even at its ends; only invisible characters and the line breaks
 * around it are removed.
 */
export function cleanPastedSecret(copied: string): string {
  return cleanPastedText(copied.replace(/^[\r\n]+|[\r\n]+$/g, ''), { before: ' ', after: ' ' })
}

const UNSEEN = /[\p{Cc}\p{Cf}\p{Default_Ignorable_Code_Point}]/gu
