import type { Blockquote, Parent, Parents, RootContent } from 'mdast'

const CALLOUT_TYPES = ['note', 'warning', 'tip', 'danger', 'info', 'important'] as const
export type CalloutType = (typeof CALLOUT_TYPES)[number]

interface Callout extends Parent {
  type: 'callout'
  calloutType: CalloutType
  calloutTitle: string
  children: Blockquote['children']
}

declare module 'mdast' {
  interface BlockContentMap {
    callout: Callout
  }
  interface RootContentMap {
    callout: Callout
  }
}

/** Turns quotes that begin with a line such as `[!warning] Title` into callouts. */
export function calloutPlugin(tree: Parents): void {
  const children: RootContent[] = tree.children
  for (const [index, node] of children.entries()) {
    if (!('children' in node)) continue
    calloutPlugin(node)
    if (node.type === 'blockquote') children[index] = toCallout(node) ?? node
  }
}

function toCallout(quote: Blockquote): Callout | undefined {
  const [paragraph, ...rest] = quote.children
  if (paragraph?.type !== 'paragraph') return undefined
  const [text, ...inline] = paragraph.children
  if (text?.type !== 'text') return undefined

  const [firstLine = '', ...lines] = text.value.split(/\r?\n|\r/)
  const [, word = '', title = ''] = MARKER.exec(firstLine.trim()) ?? []
  const calloutType = CALLOUT_TYPES.find((type) => type === word.toLowerCase())
  if (!calloutType) return undefined

  const remaining = lines.join('\n').trimStart()
  // Spaces at the end of the first line create a break, which would be an empty line below the title.
  if (inline[0]?.type === 'break') inline.shift()
  const content = remaining ? [{ ...text, value: remaining }, ...inline] : inline
  return {
    type: 'callout',
    calloutType,
    calloutTitle: title.trim() || calloutType.charAt(0).toUpperCase() + calloutType.slice(1),
    children: content.length > 0 ? [{ ...paragraph, children: content }, ...rest] : rest,
    position: quote.position,
  }
}

const MARKER = /^\[!([\w-]+)\](.*)$/
