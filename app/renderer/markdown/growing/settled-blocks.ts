import type { Nodes, RootContent } from 'mdast'
import type { IsOpen } from '../blocks/block-element'
import { endOf, startOf } from '../parser/parse-markdown'

/**
 * How many of these blocks, or list items, can't be changed by text that follows. A block is over for good once the
 * next one has begun, and that is certain when the first line of the next one is complete, or says enough already.
 */
export function countSettled(nodes: readonly RootContent[], source: string): number {
  for (let index = nodes.length - 1; index > 0; index -= 1) {
    const before = nodes[index - 1]
    const after = nodes[index]
    if (before && after && hasBegun(after, before, source)) return index
  }
  return 0
}

function hasBegun(after: Nodes, before: Nodes, source: string): boolean {
  // The parser reads indented code, and some marks below it, by what stands before them.
  if (isIndentedCode(after, source)) return false
  const start = lineStart(source, startOf(after))
  const isApart = /\n[ \t]*\n$/.test(source.slice(Math.max(0, start - 200), start))
  // A title may follow on the next lines.
  if (before.type === 'definition' && !isApart) return false
  const lineEnd = source.indexOf('\n', startOf(after))
  const line = source.slice(start, lineEnd < 0 ? undefined : lineEnd)
  // Right below a paragraph some marks within a list or quote are text: the two have to be read together.
  if (!isApart && before.type === 'paragraph' && MARK_AFTER_MARK.test(line)) return false
  if (isIndentedCode(before, source) && MARKS_ONLY.test(line)) return false
  // A table begins with two lines: the second may still turn out to be text, and the first with it.
  if (!isApart && after.type === 'table') return source.indexOf('\n', lineEnd + 1) > lineEnd
  // Right below another block the parser may miss a table, which it would see by itself.
  if (!isApart && line.includes('|')) return false
  if (lineEnd >= 0) return true
  if (after.type === 'listItem') return /[^\s*+_-]/.test(line.replace(LIST_MARKER, ''))
  return isApart && after.type !== 'thematicBreak' && /^\S/.test(line) && !MAY_BE_ITEM.test(line)
}

const MARK_AFTER_MARK = /^\s*(?:[-*+>]|\d+[.)]|\[\^\S+?\]:)(?:\s*(?:[-*+](?:\s|$)|\d+[.)]|[<>]|$)|\s{5})/
const MARKS_ONLY = /^(?:[\s>*+-]|1[.)]|\[\^(?:[^\s\\\]]|\\\S)+\]:)*(?:\d+(?:[.)]|$)|$)/
const LIST_MARKER = /^\s*([-*+]|\d+[.)])\s/
const MAY_BE_ITEM = /^([-*+]|\d{1,9}[.)]?)$/

function isIndentedCode(node: Nodes, source: string): boolean {
  return node.type === 'code' && /\s/.test(source.charAt(startOf(node)))
}

export function lineStart(source: string, offset: number): number {
  return source.lastIndexOf('\n', offset - 1) + 1
}

/** Tells of the code blocks and formulas in a text whether their end may still be to come. */
export function isOpenIn(source: string): IsOpen {
  const end = source.trimEnd().length
  return (node) => {
    if (endOf(node) < end) return false
    const lines = source.slice(startOf(node), endOf(node)).trimEnd()
    const fence = /^(`{3,}|~{3,}|\${2,})/.exec(lines)?.[0]
    if (!fence) return false
    const isQuoted = source.slice(lineStart(source, startOf(node)), startOf(node)).includes('>')
    const lastLine = lines.slice(lines.lastIndexOf('\n') + 1).replace(isQuoted ? /^[\s>]+/ : /^\s+/, '')
    const isClosed =
      lines.includes('\n') && lastLine === fence.charAt(0).repeat(Math.max(lastLine.length, fence.length))
    return !isClosed
  }
}
