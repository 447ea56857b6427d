import { ChevronRight, Folder, FolderOpen, Trash2 } from 'lucide-react'
import { type KeyboardEventHandler, type PointerEventHandler, type Ref, useId } from 'react'
import { parentFolder } from '@/foundation/files/file-tree'
import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { Spinner } from '@/foundation/ui/spinner'
import { FileIcon } from '../file-icon'
import type { TreeRow } from './tree-rows'
import { dropIdOf } from './use-tree-drag'

interface FileTreeItemProps {
  /** The button that opens the folder or file. */
  ref: Ref<HTMLButtonElement>
  row: TreeRow
  isActive: boolean
  isDropTarget: boolean
  /** The entry is being dragged or was cut. */
  isMoved: boolean
  /** With Ctrl+X and Ctrl+V. */
  canMove: boolean
  showSize?: boolean
  onChoose: () => void
  onDelete?: () => void
  onPointerDown: PointerEventHandler
  onKeyDown: KeyboardEventHandler
}

export function FileTreeItem(props: FileTreeItemProps) {
  const { ref, row, isActive, isDropTarget, isMoved, canMove, showSize, onChoose, onDelete, onPointerDown, onKeyDown } =
    props
  const { t } = useTexts('common')
  const { node, depth, isOpen } = row
  const { isDir, name, size } = node
  const id = useId()
  const folder = parentFolder(node.path)
  const deleteLabel = t(isDir ? 'deleteFolder' : 'deleteFile')
  return (
    <div
      data-drop={dropIdOf(node)}
      className={cn(
        'group relative flex items-center rounded-md pr-0.5 hover:bg-muted',
        isActive && 'bg-brand-muted hover:bg-brand-muted',
        isDropTarget && 'bg-brand-muted outline-2 outline-brand-border',
        isMoved && 'opacity-50',
      )}
    >
      <button
        ref={ref}
        type="button"
        aria-expanded={isDir ? isOpen : undefined}
        aria-current={isActive || undefined}
        title={name}
        aria-describedby={folder && `${id}-folder`}
        aria-keyshortcuts={canMove ? 'Control+X Control+V' : undefined}
        onClick={onChoose}
        onPointerDown={onPointerDown}
        onKeyDown={onKeyDown}
        className="flex h-8 min-w-0 flex-1 items-center gap-1.5 rounded-md text-left text-sm pointer-coarse:h-11"
        style={{ paddingLeft: 8 + depth * 16 }}
      >
        <ChevronRight
          aria-hidden
          className={cn(
            'size-3.5 shrink-0 text-muted-foreground transition-transform',
            isOpen && 'rotate-90',
            !isDir && 'invisible',
          )}
        />
        <TreeIcon row={row} />
        <span id={id} className="min-w-0 flex-1 truncate">
          {name}
        </span>
        {node.loading && <Spinner className="size-3.5" />}
        {!isDir && showSize && size > 0 && (
          <span
            className={cn(
              'text-muted-foreground text-xs tabular-nums',
              onDelete &&
                'sm:pointer-fine:group-hover:opacity-0 sm:pointer-fine:group-has-[>button:last-child:focus-visible]:opacity-0',
            )}
          >
            {formatFileSize(size)}
          </span>
        )}
      </button>
      {folder && (
        <span hidden id={`${id}-folder`}>
          {t('storage:tree.folder', { folder })}
        </span>
      )}
      {onDelete && (
        // A `Tooltip` for each row would slow down scrolling.
        <Button
          type="button"
          variant="ghost"
          size="icon"
          title={deleteLabel}
          aria-label={deleteLabel}
          aria-describedby={id}
          onClick={onDelete}
          // On hover, the button replaces the size, which leaves more space for names. Phones show both.
          className="sm:pointer-fine:absolute sm:pointer-fine:right-0.5 size-7 bg-muted text-muted-foreground opacity-0 hover:text-danger focus-visible:opacity-100 group-hover:opacity-100 pointer-coarse:size-11 pointer-coarse:bg-transparent pointer-coarse:opacity-100"
        >
          <Trash2 />
        </Button>
      )}
    </div>
  )
}

export function TreeIcon({ row: { node, isOpen } }: { row: TreeRow }) {
  if (!node.isDir) return <FileIcon name={node.name} />
  const Icon = isOpen ? FolderOpen : Folder
  return <Icon aria-hidden className="size-4 shrink-0 text-warning" />
}
