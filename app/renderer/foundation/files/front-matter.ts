/** Removes the front matter: the metadata between two "---" at the beginning of a document. */
export function stripFrontMatter(text: string): string {
  const end = text.startsWith('---') ? text.indexOf('---', 3) : -1
  return end < 0 ? text : text.slice(end + 3).replace(/^\n+/, '')
}
