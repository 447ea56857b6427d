/** A text in pieces, those that match a word of the query marked. */
export function highlightTerms(text: string, query: string): { text: string; matches: boolean }[] {
  const terms = query.trim().split(/\s+/).filter(Boolean)
  if (terms.length === 0) return [{ text, matches: false }]
  const pattern = new RegExp(`(${terms.map((term) => term.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|')})`, 'gi')
  return text
    .split(pattern)
    .map((piece, index) => ({ text: piece, matches: index % 2 === 1 }))
    .filter((piece) => piece.text !== '')
}
