import type { TraceSpan } from '../trace'

export interface SpanNode {
  span: TraceSpan
  children: SpanNode[]
}

/**
 * Builds the tree of steps, with siblings in the server's order. No step is lost: one without a known parent becomes a
 * root, and so does the last step of a cycle.
 */
export function buildSpanTree(spans: TraceSpan[]): SpanNode[] {
  const nodes = new Map(spans.map((span) => [span.id, { span, children: [] as SpanNode[] }]))
  const parents = new Map<string, string>()
  const roots: SpanNode[] = []

  function closesCycle(id: string, parentId: string): boolean {
    for (let ancestorId: string | undefined = parentId; ancestorId !== undefined; ancestorId = parents.get(ancestorId))
      if (ancestorId === id) return true
    return false
  }

  for (const node of nodes.values()) {
    const { id, parent_span_id: parentId } = node.span
    const parent = parentId ? nodes.get(parentId) : undefined
    if (!parent || !parentId || closesCycle(id, parentId)) roots.push(node)
    else {
      parents.set(id, parentId)
      parent.children.push(node)
    }
  }
  return roots
}

function spanTreeContains({ span, children }: SpanNode, id: string): boolean {
  return span.id === id || children.some((child) => spanTreeContains(child, id))
}

/** The ids from the root down to the given step. */
export function pathToSpan(nodes: SpanNode[], id: string): string[] {
  const next = nodes.find((node) => spanTreeContains(node, id))
  return next ? [next.span.id, ...pathToSpan(next.children, id)] : []
}

export interface SpanRow {
  node: SpanNode
  depth: number
  isExpanded: boolean
}

/** The visible rows, given what the user has expanded or collapsed. By default, only the top level is expanded. */
export function visibleSpans(nodes: SpanNode[], expanded: Record<string, boolean>, depth = 0): SpanRow[] {
  return nodes.flatMap((node) => {
    const isExpanded = expanded[node.span.id] ?? depth === 0
    const descendants = isExpanded ? visibleSpans(node.children, expanded, depth + 1) : []
    return [{ node, depth, isExpanded }, ...descendants]
  })
}
