import type { Literal, Parents, PhrasingContent, Text } from 'mdast'

interface Wikilink extends Literal {
  type: 'wikilink'
  target: string
}

declare module 'mdast' {
  interface PhrasingContentMap {
    wikilink: Wikilink
  }
  interface RootContentMap {
    wikilink: Wikilink
  }
}

/** Turns `[[target]]` into links between notes. The text in `[[target|text]]` is ignored. */
export function wikilinkPlugin(tree: Parents): void {
  for (let index = 0; index < tree.children.length; index += 1) {
    const node = tree.children[index]
    if (node?.type === 'text') {
      const parts = splitWikilinks(node)
      ;(tree.children as PhrasingContent[]).splice(index, 1, ...parts)
      index += parts.length - 1
    } else if (node && 'children' in node) {
      wikilinkPlugin(node)
    }
  }
}

function splitWikilinks(text: Text): PhrasingContent[] {
  const parts: PhrasingContent[] = []
  let end = 0
  for (const match of text.value.matchAll(WIKILINK)) {
    const target = match[1]?.trim()
    if (!target) continue
    if (match.index > end) parts.push({ type: 'text', value: text.value.slice(end, match.index) })
    parts.push({ type: 'wikilink', value: match[0], target })
    end = match.index + match[0].length
  }
  if (end === 0) return [text]
  if (end < text.value.length) parts.push({ type: 'text', value: text.value.slice(end) })
  return parts
}

const WIKILINK = /\[\[([^[\]|\n]+)(?:\|[^[\]\n]*)?\]\]/g
