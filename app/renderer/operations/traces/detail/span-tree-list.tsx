import { useVirtualizer } from '@tanstack/react-virtual'
import {
  memo,
  type RefObject,
  useCallback,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import type { TraceSpan } from '../trace'
import { buildSpanTree, pathToSpan, visibleSpans } from './span-tree'
import { SpanTreeNode } from './span-tree-node'

/** A new object each time one is picked, so that the same step can be shown again. */
export interface SelectedSpan {
  id: string
}

interface SpanTreeProps {
  spans: TraceSpan[]
  selected: SelectedSpan | undefined
  /** What stands above the tree in the window and moves it when it grows. */
  above: RefObject<HTMLElement | null>
}

/**
 * The tree of all steps. It scrolls with the window around it, and of thousands only the rows in view exist. What the
 * user expanded or opened stays while the trace is read again.
 */
export function SpanTree({ spans, selected, above }: SpanTreeProps) {
  // The list is one object that changes in itself, which the compiler can't see.
  'use no memo'
  const { t } = useTexts('traces')
  const [expanded, setExpanded] = useState<Record<string, boolean>>({})
  const [opened, setOpened] = useState<Record<string, boolean>>({})
  // By hand, since the compiler leaves this component out: thousands of steps take some milliseconds, and scrolling
  // must not draw the rows again that stay in view.
  const tree = useMemo(() => buildSpanTree(spans), [spans])
  const rows = useMemo(() => visibleSpans(tree, expanded), [tree, expanded])

  const expand = useCallback((id: string, isExpanded: boolean) => {
    setExpanded((before) => ({ ...before, [id]: isExpanded }))
  }, [])
  const open = useCallback((id: string, isOpen: boolean) => setOpened((before) => ({ ...before, [id]: isOpen })), [])

  // A step that was asked for is in sight, also after what leads to it was collapsed or read again.
  const [shown, setShown] = useState<{ selected?: SelectedSpan; tree: typeof tree }>({ tree })
  if (shown.selected !== selected || shown.tree !== tree) {
    setShown({ selected, tree })
    if (selected) {
      const path = pathToSpan(tree, selected.id)
      setExpanded((before) => ({ ...before, ...Object.fromEntries(path.map((id) => [id, true])) }))
      setOpened((before) => ({ ...before, [selected.id]: true }))
    }
  }

  const box = useRef<HTMLUListElement>(null)
  const [top, setTop] = useState(0)
  useLayoutEffect(() => {
    const measure = () => setTop(box.current?.offsetTop ?? 0)
    measure()
    const changes = new ResizeObserver(measure)
    if (above.current) changes.observe(above.current)
    return () => changes.disconnect()
  }, [above])

  // The list places all rows anew for another function.
  const keyAt = useCallback((index: number) => rows[index]?.node.span.id ?? index, [rows])
  const list = useVirtualizer({
    count: rows.length,
    getScrollElement: () => box.current?.closest<HTMLElement>('[role=dialog] > div') ?? null,
    getItemKey: keyAt,
    estimateSize: rowHeight,
    overscan: 8,
    scrollMargin: top,
    // Under the window's heading, which stays in sight.
    scrollPaddingStart: 64,
  })
  const scrollTo = useEffectEvent((id: string) => {
    const index = rows.findIndex(({ node }) => node.span.id === id)
    if (index >= 0) list.scrollToIndex(index, { align: 'start' })
  })
  useEffect(() => {
    if (selected) scrollTo(selected.id)
  }, [selected])

  return (
    <section>
      <h3 className="mb-2 font-medium text-sm">{t('detail.stepCount', { count: spans.length })}</h3>
      <ul ref={box} className="relative" style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ key, index, start }) => {
          const row = rows[index]
          if (!row) return null
          const { id } = row.node.span
          return (
            <li
              key={key}
              ref={list.measureElement}
              data-index={index}
              aria-setsize={rows.length}
              aria-posinset={index + 1}
              className="absolute inset-x-0 border-border border-t"
              style={{ top: start - top }}
            >
              <Row
                {...row}
                isSelected={id === selected?.id}
                isOpen={opened[id] ?? false}
                onExpand={expand}
                onOpen={open}
              />
            </li>
          )
        })}
      </ul>
    </section>
  )
}

const Row = memo(SpanTreeNode)

/** Until a row is measured. */
const rowHeight = () => 37
