/** Trims a text and makes one of several blank lines in a row, but not within code, where they mean something. */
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

/** The marks that code stands between, as long as it goes on after the line. */
function fenceAfter(line: string, fence: string): string {
  const [, marks = '', rest = ''] = FENCE.exec(line) ?? []
  if (!fence) return marks.startsWith('`') && rest.includes('`') ? '' : marks
  return marks.startsWith(fence) && rest.trim() === '' ? '' : fence
}

/** It may stand in a quote or list. */
const FENCE = /^[\s>]*(?:(?:[-*+]|\d{1,9}[.)])\s+)*(`{3,}|~{3,})(.*)$/s
