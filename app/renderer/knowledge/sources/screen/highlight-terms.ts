import { toSearchPattern } from '@/foundation/format/text-search'

/** Splits a text into pieces, and marks those that match a word of the query. */
export function highlightTerms(text: string, query: string): { text: string; matches: boolean }[] {
  const terms = query.split(/\s+/).map(toSearchPattern).filter(Boolean)
  if (terms.length === 0) return [{ text, matches: false }]
  return text
    .normalize('NFD')
    .split(new RegExp(`(${terms.join('|')})`, 'giu'))
    .map((piece, index) => ({ text: piece.normalize('NFC'), matches: index % 2 === 1 }))
    .filter((piece) => piece.text !== '')
}
