import { ArrowLeft, Download } from 'lucide-react'
import { type PointerEvent, type ReactNode, useRef, useState } from 'react'
import { sizeBadgeVariant } from '@/foundation/files/file-types'
import { formatFileSize } from '@/foundation/format/numbers'
import { useMediaQuery } from '@/foundation/hooks/use-is-narrow-screen'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { IconButton } from '@/foundation/ui/icon-button'
import { Spinner } from '@/foundation/ui/spinner'
import type { FetchBlob } from './preview/byte-preview'
import { FilePreview } from './preview/file-preview'
import { FileTree, type FileTreeProps } from './tree/file-tree'

export interface FileContent {
  path: string
  /** Undefined for an empty file, and for a file that is previewed from its bytes. */
  content?: string
  size?: number
}

interface FileBrowserProps extends FileTreeProps {
  filesLoading: boolean
  contentLoading: boolean
  fileContent: FileContent | null | undefined
  onDownload?: (path: string) => void
  /** Must be a stable function. Otherwise the open file is fetched again. */
  fetchBlob?: FetchBlob
  /** Replaces the tree, for example by search results. Receives the function that selects a file. */
  navigator?: (select: (path: string) => void) => ReactNode
  /** The text that `navigator` searches for. On phones, a new text brings back the list in place of the open file. */
  search?: string
  className?: string
}

const START_WIDTH = 220
const MIN_WIDTH = 140

/** Stored files, with the tree on one side and the selected file on the other. Phones show one of them at a time. */
export function FileBrowser(props: FileBrowserProps) {
  const { filesLoading, contentLoading, fileContent, onDownload, fetchBlob, navigator, search, className, ...tree } =
    props
  const { t } = useTexts('common')
  const isNarrow = useMediaQuery('(max-width: 639.98px)')
  const [showTree, setShowTree] = useState(true)
  const [previousSearch, setPreviousSearch] = useState(search)
  if (search !== previousSearch) {
    setPreviousSearch(search)
    if (search) setShowTree(true)
  }
  const [treeWidth, setTreeWidth] = useState(START_WIDTH)
  const frame = useRef<HTMLDivElement>(null)

  function select(path: string) {
    tree.onSelect(path)
    if (isNarrow) setShowTree(false)
  }

  function resize({ currentTarget, pointerId, clientX }: PointerEvent<HTMLElement>) {
    if (!frame.current || !currentTarget.hasPointerCapture(pointerId)) return
    const { left, width } = frame.current.getBoundingClientRect()
    setTreeWidth(Math.max(MIN_WIDTH, Math.min(width / 2, clientX - left)))
  }

  const files = filesLoading ? (
    <Spinner className="mx-auto my-8 size-5" />
  ) : (
    (navigator?.(select) ?? <FileTree {...tree} onSelect={select} />)
  )
  const header = fileContent && (
    <>
      <span className="min-w-0 flex-1 truncate font-mono text-muted-foreground text-xs" title={fileContent.path}>
        {fileContent.path}
      </span>
      <Badge variant={sizeBadgeVariant(fileContent.size ?? 0)}>{formatFileSize(fileContent.size)}</Badge>
      {onDownload && (
        <IconButton label={t('download')} onClick={() => onDownload(fileContent.path)}>
          <Download />
        </IconButton>
      )}
    </>
  )
  const viewer = (
    <div className="flex min-h-0 flex-1 flex-col overflow-auto p-4">
      {contentLoading ? (
        <Spinner className="mx-auto my-8 size-5" />
      ) : fileContent ? (
        <FilePreview
          key={fileContent.path}
          {...fileContent}
          fetchBlob={fetchBlob}
          onDownload={onDownload && (() => onDownload(fileContent.path))}
        />
      ) : (
        <p className="m-auto text-muted-foreground text-sm">{t('selectFileToView')}</p>
      )}
    </div>
  )

  return (
    <div
      ref={frame}
      className={cn('flex min-h-0 overflow-hidden rounded-lg border border-border bg-surface', className)}
    >
      {(!isNarrow || showTree) && (
        <div
          className="flex min-h-0 shrink-0 flex-col bg-background max-sm:w-full"
          style={isNarrow ? undefined : { width: treeWidth }}
        >
          {files}
        </div>
      )}
      {!isNarrow && (
        <div
          className="relative z-1 -mr-1 w-1 shrink-0 cursor-col-resize touch-none border-border border-l hover:bg-brand-border"
          onPointerDown={(event) => event.currentTarget.setPointerCapture(event.pointerId)}
          onPointerMove={resize}
        />
      )}
      {(!isNarrow || !showTree) && (
        <div className="flex min-w-0 flex-1 flex-col">
          {(isNarrow || header) && (
            <div className="flex min-h-10 shrink-0 items-center gap-2 border-border border-b px-2 sm:pl-4">
              {isNarrow && (
                <Button type="button" variant="ghost" size="sm" onClick={() => setShowTree(true)}>
                  <ArrowLeft />
                  {t('filesBack')}
                </Button>
              )}
              {header}
            </div>
          )}
          {viewer}
        </div>
      )}
    </div>
  )
}
