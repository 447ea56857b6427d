/** Trims a text and collapses consecutive blank lines to one, except within code. */
export function collapseBlankLines(text: string): string {
  if (!text.includes('\n\n\n')) return text.trim()
  const kept: string[] = []
  let fence = ''
  let blankLines = 0
  for (const line of text.split('\n')) {
    if (line === '' && !fence) {
      blankLines += 1
      continue
    }
    const isWithinIndentedCode = INDENTED.test(line) && INDENTED.test(kept.at(-1) ?? '')
    for (let count = isWithinIndentedCode ? blankLines : Math.min(blankLines, 1); count > 0; count--) kept.push('')
    blankLines = 0
    kept.push(line)
    fence = fenceAfter(line, fence)
  }
  return kept.join('\n').trim()
}

const INDENTED = /^(?: {4}|\t)/

/** Returns the opening fence if a code block is open after the line, otherwise an empty string. */
function fenceAfter(line: string, fence: string): string {
  const [, marks = '', rest = ''] = FENCE.exec(line) ?? []
  if (!fence) return marks.startsWith('`') && rest.includes('`') ? '' : marks
  return marks.startsWith(fence) && rest.trim() === '' ? '' : fence
}

/** The fence may be inside a quote or a list. */
const FENCE = /^[\s>]*(?:(?:[-*+]|\d{1,9}[.)])\s+)*(`{3,}|~{3,})(.*)$/s
