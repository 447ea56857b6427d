import { cleanPastedText, NO_CONTEXT } from './clean-pasted-text'

/** Splits a pasted list at commas, semicolons, line breaks and tabs, and cleans each entry. */
export function splitPastedList(copied: string): string[] {
  return copied
    .split(/[\n\t;,]/)
    .map((piece) => cleanPastedText(piece))
    .filter(Boolean)
}

/**
 * Cleans a pasted list for a text field with commas between its entries. `around` is the text before and after the
 * cursor: a comma is added where the list would touch it.
 */
export function cleanPastedList(copied: string, around = NO_CONTEXT): string {
  return listOf(splitPastedList(copied), around)
}

/** Like `cleanPastedList`, for code such as "&&, ;, |": only commas and line breaks separate the entries. */
export function cleanPastedCodeList(copied: string, around = NO_CONTEXT): string {
  const entries = copied.split(/[\n,]/).map((piece) => cleanPastedText(piece))
  return listOf(entries.filter(Boolean), around)
}

function listOf(entries: string[], { before, after }: typeof NO_CONTEXT): string {
  const list = entries.join(', ')
  if (entries.length < 2) return list
  const follows = before.trim() !== '' && !/,\s*$/.test(before)
  const leads = after.trim() !== '' && !/^\s*,/.test(after)
  return `${follows ? ', ' : ''}${list}${leads ? ', ' : ''}`
}
