import { ALONE, pastedText } from './pasted-text'

/** Several of them: lines, cells and semicolons part them as commas do. */
export function pastedEntries(copied: string): string[] {
  return copied
    .split(/[\n\t;,]/)
    .map((piece) => pastedText(piece))
    .filter(Boolean)
}

/** The same as text for a field that has commas between its entries. */
export function pastedList(copied: string, around = ALONE): string {
  return listOf(pastedEntries(copied), around)
}

/** A list of code, such as "&&, ;, |": only commas and lines part it. */
export function pastedCodeList(copied: string, around = ALONE): string {
  const entries = copied.split(/[\n,]/).map((piece) => pastedText(piece))
  return listOf(entries.filter(Boolean), around)
}

function listOf(entries: string[], { before, after }: typeof ALONE): string {
  const list = entries.join(', ')
  if (entries.length < 2) return list
  const follows = before.trim() !== '' && !/,\s*$/.test(before)
  const leads = after.trim() !== '' && !/^\s*,/.test(after)
  return `${follows ? ', ' : ''}${list}${leads ? ', ' : ''}`
}
