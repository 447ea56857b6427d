import type { Nodes, RootContent } from 'mdast'
import { fromMarkdown } from 'mdast-util-from-markdown'
import { gfmFromMarkdown } from 'mdast-util-gfm'
import { mathFromMarkdown } from 'mdast-util-math'
import { calloutPlugin } from './callout-plugin'
import { type Labels, NO_LABELS } from './labels'
import { fastGfm, limitNesting } from './limit-nesting'
import { mathWithPrices } from './math-with-prices'
import { wikilinkPlugin } from './wikilink-plugin'

const SYNTAX = {
  extensions: [fastGfm(), mathWithPrices(), limitNesting()],
  mdastExtensions: [gfmFromMarkdown(), mathFromMarkdown()],
}

/**
 * Parses a Markdown text into blocks. Brackets are only references if their label is defined, so to parse a part of a
 * longer text, pass the labels that the rest defines.
 */
export function parseMarkdown(text: string, labels = NO_LABELS): RootContent[] {
  const head = defineAll(labels)
  const tree = fromMarkdown(head + text, SYNTAX)
  if (head) {
    tree.children.splice(0, tree.children.findIndex((node) => node.type === 'thematicBreak') + 1)
    for (const node of tree.children) shift(node, head.length)
  }
  if (text.includes('[[')) wikilinkPlugin(tree)
  if (text.includes('[!')) calloutPlugin(tree)
  return tree.children
}

/** Dummy definitions for the labels of other parts, followed by a line that ends them whatever comes next. */
function defineAll({ links, notes }: Labels): string {
  if (links.size + notes.size === 0) return ''
  const lines = [...Array.from(notes, (label) => `[^${label}]: .`), ...Array.from(links, (label) => `[${label}]: .`)]
  return `${lines.join('\n\n')}\n\n***\n\n`
}

function shift(node: Nodes, by: number) {
  if (node.position) {
    const { start, end } = node.position
    node.position = {
      start: { ...start, offset: (start.offset ?? 0) - by },
      end: { ...end, offset: (end.offset ?? 0) - by },
    }
  }
  if ('children' in node) for (const child of node.children) shift(child, by)
}

export function startOf(node: Nodes): number {
  return node.position?.start.offset ?? 0
}

export function endOf(node: Nodes): number {
  return node.position?.end.offset ?? 0
}
