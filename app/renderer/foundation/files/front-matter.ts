/** A document without the block between its first two "---", which is for programs. */
export function stripFrontMatter(text: string): string {
  const end = text.startsWith('---') ? text.indexOf('---', 3) : -1
  return end < 0 ? text : text.slice(end + 3).replace(/^\n+/, '')
}
