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

/** The same for a field that takes several: lines, cells and semicolons part them as commas do. */
export function pastedList(copied: string, { before, after } = ALONE): string {
  const pieces = copied.split(/[\n\t;,]/).map((piece) => pastedText(piece))
  const entries = pieces.filter(Boolean)
  const list = entries.join(', ')
  if (entries.length < 2) return list
  const follows = before.trim() !== '' && !/,\s*$/.test(before)
  const leads = after.trim() !== '' && !/^\s*,/.test(after)
  return `${follows ? ', ' : ''}${list}${leads ? ', ' : ''}`
}
