import type { RootContent, Text } from 'mdast'
import { endOf } from '../parser/parse-markdown'

/** The text node that a Markdown text ends in, and the blanks after it. */
export interface PlainEnd {
  node: Text
  blanks: string
}

/** Where plain words could be added without parsing: the text at the very end, outside of any markup. */
export function findPlainEnd(last: RootContent | undefined, source: string): PlainEnd | undefined {
  if (!last || !CONTAINERS.has(last.type) || !('children' in last)) return undefined
  const end = last.children.at(-1)
  if (end?.type !== 'text') return findPlainEnd(end, source)
  // A word that begins before this node belongs to an address or to markup.
  const isWordWhole = last.children.length === 1 || /\s/.test(end.value)
  const blanks = source.slice(endOf(end))
  return isWordWhole && end.position && /^ *$/.test(blanks) ? { node: end, blanks } : undefined
}

const CONTAINERS = new Set<RootContent['type']>([
  'paragraph',
  'heading',
  'list',
  'listItem',
  'blockquote',
  'callout',
  'table',
  'tableRow',
  'tableCell',
])

/**
 * Adds what has arrived when it is nothing but words: most of an answer. Tells whether it could. The word before is
 * looked at too, since a letter may turn it into an address or end a piece of markup.
 */
export function typeOn(end: PlainEnd, added: string): boolean {
  const { node, blanks } = end
  const lastWord = node.value.slice(Math.max(node.value.lastIndexOf(' '), node.value.lastIndexOf('\n')) + 1)
  if (!WORDS.test(lastWord + blanks + added)) return false
  const text = blanks + added
  const trimmed = text.trimEnd()
  node.value += trimmed
  end.blanks = text.slice(trimmed.length)
  return true
}

/** Letters, digits and harmless punctuation. A full stop only ends a word: elsewhere it may make an address or a list. */
const WORDS = /^(?:[\p{L}\p{M}\p{N},?!%–—…’“” ]|(?<=\p{L})(?<!www)\.(?= |$))*$/iu
