import type { TraceSpan } from '../trace'

export interface SpanNode {
  span: TraceSpan
  children: SpanNode[]
}

/**
 * The steps under those they belong to, siblings in the server's order. A step whose parent is missing stands at the
 * top, and so does the last of some whose links run in a circle: none is lost.
 */
export function buildSpanTree(spans: TraceSpan[]): SpanNode[] {
  const nodes = new Map(spans.map((span) => [span.id, { span, children: [] as SpanNode[] }]))
  const parents = new Map<string, string>()
  const top: SpanNode[] = []

  function closesCircle(id: string, parentId: string): boolean {
    for (let above: string | undefined = parentId; above !== undefined; above = parents.get(above))
      if (above === id) return true
    return false
  }

  for (const node of nodes.values()) {
    const { id, parent_span_id: parentId } = node.span
    const parent = parentId ? nodes.get(parentId) : undefined
    if (!parent || !parentId || closesCircle(id, parentId)) top.push(node)
    else {
      parents.set(id, parentId)
      parent.children.push(node)
    }
  }
  return top
}

function spanTreeContains({ span, children }: SpanNode, id: string): boolean {
  return span.id === id || children.some((child) => spanTreeContains(child, id))
}

/** The step with this id and all around it, from the top down. */
export function pathToSpan(nodes: SpanNode[], id: string): string[] {
  const next = nodes.find((node) => spanTreeContains(node, id))
  return next ? [next.span.id, ...pathToSpan(next.children, id)] : []
}

export interface SpanRow {
  node: SpanNode
  depth: number
  isExpanded: boolean
}

/** The rows in sight, given what the user expanded or collapsed. At first only the top level is expanded. */
export function visibleSpans(nodes: SpanNode[], expanded: Record<string, boolean>, depth = 0): SpanRow[] {
  return nodes.flatMap((node) => {
    const isExpanded = expanded[node.span.id] ?? depth === 0
    const below = isExpanded ? visibleSpans(node.children, expanded, depth + 1) : []
    return [{ node, depth, isExpanded }, ...below]
  })
}
