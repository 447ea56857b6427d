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

/** A new object for each click, so that selecting the same step again scrolls to it again. */
export interface SelectedSpan {
  id: string
}

interface SpanTreeProps {
  spans: TraceSpan[]
  selected: SelectedSpan | undefined
  /** The content above the tree in the dialog. When its height changes, the tree moves. */
  above: RefObject<HTMLElement | null>
}

/**
 * The tree of all steps. It scrolls with the surrounding dialog, and only renders the rows in view. Steps that the user
 * has expanded or opened stay that way when the trace is refetched.
 */
export function SpanTree({ spans, selected, above }: SpanTreeProps) {
  // The compiler can't see that the virtualizer is a mutable object.
  'use no memo'
  const { t } = useTexts('traces')
  const [expanded, setExpanded] = useState<Record<string, boolean>>({})
  const [opened, setOpened] = useState<Record<string, boolean>>({})
  // Memoized by hand, because the compiler skips this component. Building the tree takes milliseconds for thousands of
  // steps, and scrolling must not re-render the visible rows.
  const tree = useMemo(() => buildSpanTree(spans), [spans])
  const rows = useMemo(() => visibleSpans(tree, expanded), [tree, expanded])

  const expand = useCallback((id: string, isExpanded: boolean) => {
    setExpanded((before) => ({ ...before, [id]: isExpanded }))
  }, [])
  const open = useCallback((id: string, isOpen: boolean) => setOpened((before) => ({ ...before, [id]: isOpen })), [])

  // Opens the selected step and its ancestors: after each selection, and after each refetch.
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

  // A new function would make the virtualizer recalculate all rows.
  const keyAt = useCallback((index: number) => rows[index]?.node.span.id ?? index, [rows])
  const list = useVirtualizer({
    count: rows.length,
    getScrollElement: () => box.current?.closest<HTMLElement>('[role=dialog] > div') ?? null,
    getItemKey: keyAt,
    estimateSize: rowHeight,
    overscan: 8,
    scrollMargin: top,
    // The height of the dialog's sticky header.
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

/** The estimated height, used until a row is measured. */
const rowHeight = () => 37
