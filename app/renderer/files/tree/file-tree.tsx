import { useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { type FileTreeNode, isSameOrAncestorPath } from '@/foundation/files/file-tree'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'
import { VirtualList, type VirtualListControls } from '@/foundation/ui/virtual-list'
import { FileTreeItem, TreeIcon } from './file-tree-item'
import { canLoadMore, type OpenFolders, rowsOf, withFolder } from './tree-rows'
import { dropIdOf, ROOT_DROP_ID, useTreeDrag } from './use-tree-drag'

export interface FileTreeProps {
  tree: FileTreeNode[]
  activePath?: string | null
  onSelect: (path: string) => void
  onDelete?: (path: string, isFolder: boolean) => void
  /** Loads the entries of a folder. */
  onLoadMore?: (folder: string) => void
  /** An empty `folder` is the root. */
  onMove?: (source: string, folder: string) => void
  showSize?: boolean
  /** Expands the tree down to this folder and scrolls to it. A new `revealKey` repeats that. */
  revealPath?: string | null
  revealKey?: number
  onRevealComplete?: (path: string) => void
}

export function FileTree(props: FileTreeProps) {
  const { tree, activePath, onSelect, onDelete, onLoadMore, onMove, showSize } = props
  const { t } = useTexts('common')
  const [open, setOpen] = useState<OpenFolders>(new Map())
  const rows = useMemo(() => rowsOf(tree, open), [tree, open])
  const list = useRef<VirtualListControls>(null)

  function toggle(node: FileTreeNode, isOpen: boolean) {
    setOpen((current) => withFolder(current, node.path, isOpen))
    if (isOpen && canLoadMore(node)) onLoadMore?.(node.path)
  }

  const { drag, moved, containerRef, startDrag, handleKeyDown } = useTreeDrag({
    onMove,
    onHover: (folder) => {
      const row = rows.find(({ key }) => key === folder)
      if (row && !row.isOpen) toggle(row.node, true)
    },
  })
  const revealRef = useReveal(props, rows, toggle, list)

  if (tree.length === 0) return <p className="px-3 py-6 text-center text-muted-foreground text-sm">{t('noFiles')}</p>
  const dragged = drag && rows.find(({ key }) => key === drag.path)
  return (
    <div
      ref={containerRef}
      data-drop={onMove && ROOT_DROP_ID}
      className={cn(
        'min-h-0 flex-1',
        drag && 'select-none',
        onMove && 'pointer-coarse:select-none pointer-coarse:[-webkit-touch-callout:none]',
        drag?.target === ROOT_DROP_ID && 'bg-brand-muted',
      )}
    >
      <VirtualList
        items={rows}
        getItemKey={({ key }) => key}
        rowHeight={32}
        controls={list}
        className="h-full py-1"
        rowClassName="px-1"
      >
        {(row) =>
          row.offersMore ? (
            <button
              type="button"
              data-drop={dropIdOf(row.node)}
              className="h-8 w-full rounded-md text-left text-brand text-sm hover:bg-muted pointer-coarse:h-11"
              style={{ paddingLeft: 28 + row.depth * 16 }}
              onClick={() => onLoadMore?.(row.node.path)}
            >
              {t('loadMore')}
            </button>
          ) : (
            <FileTreeItem
              ref={revealRef(row.key)}
              row={row}
              isActive={row.key === activePath}
              isDropTarget={drag?.target === row.key}
              isMoved={moved === row.key}
              canMove={!!onMove}
              showSize={showSize}
              onChoose={() => (row.node.isDir ? toggle(row.node, !row.isOpen) : onSelect(row.key))}
              onDelete={onDelete && !row.node.protected ? () => onDelete(row.key, row.node.isDir) : undefined}
              onPointerDown={(event) => startDrag(event, row.key)}
              onKeyDown={(event) => handleKeyDown(event, row.node)}
            />
          )
        }
      </VirtualList>
      {dragged &&
        createPortal(
          <div
            className="pointer-events-none fixed z-100 flex items-center gap-1.5 rounded-md border border-border bg-raised px-2 py-1 text-sm shadow-lg"
            style={{ left: drag.x + 12, top: drag.y + 8 }}
          >
            <TreeIcon row={dragged} />
            {dragged.node.name}
          </div>,
          document.body,
        )}
    </div>
  )
}

/**
 * Expands the tree level by level down to the requested folder. Each folder on the path is expanded and loaded only
 * once per request, so that the user can close it again.
 */
function useReveal(
  { revealPath, revealKey = 0, onRevealComplete }: FileTreeProps,
  rows: ReturnType<typeof rowsOf>,
  toggle: (node: FileTreeNode, isOpen: boolean) => void,
  list: React.RefObject<VirtualListControls | null>,
) {
  const request = revealPath ? `${revealKey}:${revealPath}` : undefined
  const expanded = useRef({ request, paths: new Set<string>() })
  const pathToFocus = useRef<string>(undefined)

  useEffect(() => {
    if (expanded.current.request !== request) expanded.current = { request, paths: new Set() }
    if (!revealPath) return
    const { paths } = expanded.current
    for (const [index, { node, offersMore }] of rows.entries()) {
      if (offersMore || !node.isDir || paths.has(node.path) || !isSameOrAncestorPath(node.path, revealPath)) continue
      paths.add(node.path)
      toggle(node, true)
      if (node.path !== revealPath) continue
      pathToFocus.current = node.path
      list.current?.scrollToIndex(index)
    }
  })

  return useCallback(
    (path: string) => (row: HTMLElement | null) => {
      if (!row || pathToFocus.current !== path) return
      pathToFocus.current = undefined
      row.focus({ preventScroll: true })
      onRevealComplete?.(path)
    },
    [onRevealComplete],
  )
}
