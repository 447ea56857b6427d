import { findHiddenCharacters } from './hidden-characters'

/** What a field holds before and after the place of a paste. */
const ALONE = { before: '', after: '' }

/**
 * An address, a number, a key or a search as it was meant when somebody copied it from a chat or a table: without the
 * blanks around it, and without marks that nobody sees.
 */
export function pastedText(copied: string, { before, after } = ALONE): string {
  const text = findHiddenCharacters(copied.normalize('NFC'))
    .map((part) => (part.hidden ? (part.hidden === 'blank' ? ' ' : '') : part.text))
    .join('')
    .replace(/[\n\t]+/g, ' ')
  // Between two words a blank has its place.
  const start = before ? text : text.trimStart()
  return after ? start : start.trimEnd()
}

/** Several of them: lines, cells and semicolons part them as commas do. */
export function pastedEntries(copied: string): string[] {
  return copied
    .split(/[\n\t;,]/)
    .map((piece) => pastedText(piece))
    .filter(Boolean)
}

/** The same as text for a field that has commas between its entries. */
export function pastedList(copied: string, { before, after } = ALONE): string {
  const entries = pastedEntries(copied)
  const list = entries.join(', ')
  if (entries.length < 2) return list
  const follows = before.trim() !== '' && !/,\s*$/.test(before)
  const leads = after.trim() !== '' && !/^\s*,/.test(after)
  return `${follows ? ', ' : ''}${list}${leads ? ', ' : ''}`
}
