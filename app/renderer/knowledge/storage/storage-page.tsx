import { Info, Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import { FileBrowser, type FileContent } from '@/files/file-browser'
import { FileBrowserSkeleton } from '@/files/file-browser-skeleton'
import { isNotFound } from '@/foundation/connection/api-error'
import { showErrorToast } from '@/foundation/data/error-toast'
import { parentFolder } from '@/foundation/files/file-tree'
import { isTextPreviewable } from '@/foundation/files/file-types'
import { saveFile } from '@/foundation/files/save-file'
import { formatFileSize } from '@/foundation/format/numbers'
import { lazyDialog } from '@/foundation/screens/lazy-dialog'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { SearchInput } from '@/foundation/ui/search-input'
import { Tooltip, TooltipContent, TooltipTrigger } from '@/foundation/ui/tooltip'
import { useDialog } from '@/foundation/ui/use-dialog'
import { findEntry, isWithin, nameOf } from './storage-paths'
import { StorageSearchResults } from './storage-search-results'
import { useStorageEntries, useStorageTree } from './use-storage-files'
import { useStorageSearch } from './use-storage-search'
import { useStorageSize } from './use-storage-size'

const FileUploadDialog = lazyDialog(() => import('@/files/file-upload-dialog'), 'FileUploadDialog')

export function StoragePage() {
  const { t } = useTexts('storage')
  const { query, tree, isLoading, reload, loadFolder } = useStorageTree()
  const { read, remove, move, fetchBytes, upload } = useStorageEntries()
  const { totalSize, loading: isCounting, refreshSize } = useStorageSize()
  const [text, setText] = useState('')
  const search = useStorageSearch(text)
  const isSearching = text.trim().length >= 2

  const [activePath, setActivePath] = useState<string>()
  const [shown, setShown] = useState<FileContent | 'loading'>()
  const latestPath = useRef<string>(undefined)
  const [reveal, setReveal] = useState({ path: undefined as string | undefined, key: 0 })
  const deleting = useDialog<{ path: string; isFolder: boolean }>()
  const uploading = useDialog<{ folder: string }>()

  // Previews fetch a file again when they receive a new function. So it only changes when the bytes must be refetched.
  const bytes = useRef(fetchBytes)
  const createFetchBlob = () => (path: string) => bytes.current(path)
  const [fetchBlob, setFetchBlob] = useState(createFetchBlob)

  async function select(path: string) {
    setActivePath(path)
    latestPath.current = path
    const entry = findEntry(tree, path) ?? search.data?.results?.find((result) => result.path === path)
    if (!isTextPreviewable(path)) return setShown({ path, content: '', size: entry?.size ?? 0 })
    setShown('loading')
    const content = await read(path, entry?.size).catch((failure: Error) => {
      if (latestPath.current === path) showErrorToast(t('readFailed'), failure, path)
      return undefined
    })
    if (latestPath.current === path) setShown(content)
  }

  /** Refetches the open file, because another user may have stored a newer version. */
  async function refetchOpenFile() {
    const path = latestPath.current
    if (path === undefined) return
    if (!isTextPreviewable(path)) return setFetchBlob(createFetchBlob)
    const content = await read(path, findEntry(tree, path)?.size).catch((failure: Error) => {
      if (isNotFound(failure)) closeRemoved(path)
      else if (latestPath.current === path) showErrorToast(t('readFailed'), failure, path)
    })
    if (content && latestPath.current === path) setShown(content)
  }

  /** Called when a path no longer exists. Closes the open file if it was in that path. */
  function closeRemoved(path: string) {
    const isGone = (one: string | undefined) => one !== undefined && isWithin(one, path)
    // "Upload" continues to use the folder that contained it.
    setActivePath((current) => (isGone(current) ? `${parentFolder(path)}/` : current))
    if (!isGone(latestPath.current)) return
    latestPath.current = undefined
    setShown(undefined)
  }

  function refresh() {
    void reload()
    void refreshSize()
    void refetchOpenFile()
    searchAgain()
  }

  function searchAgain() {
    if (isSearching && search.isLongEnough) void search.refetch()
  }

  async function moveTo(from: string, folder: string) {
    const to = folder ? `${folder}/${nameOf(from)}` : nameOf(from)
    if (to === from) return
    await move.mutateAsync({ from, to }).then(
      () => closeRemoved(from),
      () => {},
    )
    void reload('quietly')
    searchAgain()
  }

  async function download(path: string) {
    try {
      saveFile(nameOf(path), await fetchBytes(path, true))
    } catch (failure) {
      showErrorToast(() => t('downloadFailed'), failure as Error, path)
    }
  }

  function showFolder(path: string) {
    setText('')
    setActivePath(path)
    setReveal(({ key }) => ({ path, key: key + 1 }))
  }

  // Text files are loaded with their size. For other files, it is taken from the list.
  const sizeOf = ({ path, size }: FileContent) =>
    isTextPreviewable(path) ? size : (findEntry(tree, path)?.size ?? size)
  const target = deleting.subject
  const folder = uploading.subject?.folder
  return (
    <div className="flex h-full flex-col gap-4 p-4 md:p-6">
      <PageHeader
        title={t('title')}
        description={
          <span className="inline-flex items-center gap-1.5 tabular-nums">
            {t('descriptionWithSize', { size: formatFileSize(totalSize) })}
            {isCounting && '...'}
            <Tooltip>
              <TooltipTrigger type="button" aria-label={t('sizeCacheInfo')} className="rounded-full">
                <Info className="size-3.5" />
              </TooltipTrigger>
              <TooltipContent side="bottom">{t('sizeCacheInfo')}</TooltipContent>
            </Tooltip>
          </span>
        }
        actions={
          <>
            <RefreshButton refreshing={isLoading} onClick={refresh} />
            <Button type="button" onClick={() => uploading.open({ folder: parentFolder(activePath ?? '') })}>
              <Upload />
              {t('common:uploadLabel')}
            </Button>
          </>
        }
      />
      <SearchInput
        value={text}
        onChange={setText}
        delay={0}
        label={t('search.label')}
        placeholder={t('search.placeholder')}
      />
      <DataState
        query={query}
        errorTitle={t('toast.loadFailed')}
        skeleton={<FileBrowserSkeleton className="min-h-0 flex-1" />}
      >
        {() => (
          <FileBrowser
            className="min-h-0 flex-1"
            tree={tree}
            filesLoading={isLoading && !isSearching}
            activePath={activePath}
            onSelect={select}
            contentLoading={shown === 'loading'}
            fileContent={shown === 'loading' ? undefined : shown && { ...shown, size: sizeOf(shown) }}
            onDelete={(path, isFolder) => deleting.open({ path, isFolder })}
            onLoadMore={loadFolder}
            onMove={moveTo}
            onDownload={download}
            fetchBlob={fetchBlob}
            showSize
            navigator={
              isSearching
                ? (choose) => (
                    <StorageSearchResults
                      search={search}
                      onFile={choose}
                      onFolder={showFolder}
                      onClear={() => setText('')}
                    />
                  )
                : undefined
            }
            search={isSearching ? text : undefined}
            revealPath={reveal.path}
            revealKey={reveal.key}
            onRevealComplete={(path) =>
              setReveal((current) => (current.path === path ? { ...current, path: undefined } : current))
            }
          />
        )}
      </DataState>
      {target && (
        <ConfirmDialog
          {...deleting.dialog}
          title={t(target.isFolder ? 'delete.folderTitle' : 'delete.fileTitle')}
          description={[
            t('delete.description', { name: nameOf(target.path) }),
            target.isFolder && t('delete.folderWarning'),
            t('delete.undone'),
          ]
            .filter(Boolean)
            .join('')}
          confirmLabel={t('delete.confirmLabel')}
          variant="destructive"
          onConfirm={async () => {
            await remove.mutateAsync(target.path)
            closeRemoved(target.path)
            void reload()
            searchAgain()
          }}
        />
      )}
      <FileUploadDialog
        open={uploading.isOpen}
        onOpenChange={(open) => {
          uploading.dialog.onOpenChange(open)
          refresh()
        }}
        onUpload={(file) => upload.mutateAsync({ file, folder: folder ?? '' })}
        title={t('upload.title')}
        description={`${t('upload.description')}${folder ? ` → ${folder}/` : ''}`}
      />
    </div>
  )
}
