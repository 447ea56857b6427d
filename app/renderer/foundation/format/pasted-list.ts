import { ALONE, pastedText } from './pasted-text'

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
