import type { Nodes, RootContent } from 'mdast'
import type { IsOpen } from '../blocks/block-element'
import { endOf, startOf } from '../parser/parse-markdown'

/**
 * Counts the blocks, or list items, that later text can't change. A block is final once the next one has begun. That is
 * certain when the first line of the next one is complete or unambiguous.
 */
export function countStableBlocks(nodes: readonly RootContent[], source: string): number {
  for (let index = nodes.length - 1; index > 0; index -= 1) {
    const before = nodes[index - 1]
    const after = nodes[index]
    if (before && after && hasBegun(after, before, source)) return index
  }
  return 0
}

function hasBegun(after: Nodes, before: Nodes, source: string): boolean {
  // The parser interprets indented code, and some syntax below it, depending on the text before.
  if (isIndentedCode(after, source)) return false
  const start = lineStart(source, startOf(after))
  const isApart = /\n[ \t]*\n$/.test(source.slice(Math.max(0, start - 200), start))
  // The title of the definition may follow on the next lines.
  if (before.type === 'definition' && !isApart) return false
  const lineEnd = source.indexOf('\n', startOf(after))
  const line = source.slice(start, lineEnd < 0 ? undefined : lineEnd)
  // Directly below a paragraph, some syntax within a list or quote is text, so both have to be parsed together.
  if (!isApart && before.type === 'paragraph' && MARK_AFTER_MARK.test(line)) return false
  if (isIndentedCode(before, source) && MARKS_ONLY.test(line)) return false
  // A table begins with two lines. If the second one turns out to be text, the first one is text, too.
  if (!isApart && after.type === 'table') return source.indexOf('\n', lineEnd + 1) > lineEnd
  // Directly below another block the parser may not detect a table that it would detect on its own.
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

/** Returns a function that tells whether a code block or formula of this text may be incomplete. */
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
