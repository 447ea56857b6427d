import type { RootContent, Text } from 'mdast'
import { endOf } from '../parser/parse-markdown'

/** The text node at the end of a Markdown text, and the spaces after it. */
export interface PlainEnd {
  node: Text
  blanks: string
}

/** Finds the text node to which words can be appended without parsing: the last one, if it is outside of markup. */
export function findTrailingText(last: RootContent | undefined, source: string): PlainEnd | undefined {
  if (!last || !CONTAINERS.has(last.type) || !('children' in last)) return undefined
  const end = last.children.at(-1)
  if (end?.type !== 'text') return findTrailingText(end, source)
  // A word that begins before this node is part of a URL or of markup.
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
 * Appends new text without parsing if it only consists of words, like most of an answer. Returns whether it did. The
 * last word is checked as well, because another letter could turn it into a URL or complete some markup.
 */
export function appendText(end: PlainEnd, added: string): boolean {
  const { node, blanks } = end
  const lastWord = node.value.slice(Math.max(node.value.lastIndexOf(' '), node.value.lastIndexOf('\n')) + 1)
  if (!WORDS.test(lastWord + blanks + added)) return false
  const text = blanks + added
  const trimmed = text.trimEnd()
  node.value += trimmed
  end.blanks = text.slice(trimmed.length)
  return true
}

/**
 * Letters, digits and harmless punctuation. A full stop is only allowed at the end of a word: elsewhere it may belong to
 * a URL or to the number of a list item.
 */
const WORDS = /^(?:[\p{L}\p{M}\p{N},?!%–—…’“” ]|(?<=\p{L})(?<!www)\.(?= |$))*$/iu
