import { FileSearch, Folder } from 'lucide-react'
import { FileIcon } from '@/files/file-icon'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { parentFolder } from '@/foundation/files/file-tree'
import { formatFileSize } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { EmptyState } from '@/foundation/ui/empty-state'
import { Spinner } from '@/foundation/ui/spinner'
import { VirtualList } from '@/foundation/ui/virtual-list'
import type { StorageSearch } from './use-storage-search'

interface StorageSearchResultsProps {
  search: StorageSearch
  onFile: (path: string) => void
  onFolder: (path: string) => void
  onClear: () => void
}

export function StorageSearchResults({ search, onFile, onFolder, onClear }: StorageSearchResultsProps) {
  const { t } = useTexts('storage')
  const { data, error, isFetching, isLongEnough } = search
  if (isLongEnough && isFetching && !data)
    return (
      <p role="status" className="flex items-center gap-2 p-3 text-muted-foreground text-sm">
        <Spinner />
        {t('search.searching')}
      </p>
    )
  if (error)
    return (
      <div role="alert" className="flex flex-col items-start gap-2 p-3 text-sm">
        <p className="wrap-anywhere text-danger">
          {t('search.error')}: {getErrorMessage(error)}
        </p>
        <Button type="button" variant="outline" size="sm" onClick={() => search.refetch()}>
          {t('search.retry')}
        </Button>
      </div>
    )
  const { truncated, incomplete } = data ?? {}
  const results = data?.results ?? []
  if (!isLongEnough || !data) return <p className="p-3 text-muted-foreground text-sm">{t('search.minHint')}</p>
  if (results.length === 0)
    return (
      <EmptyState
        icon={FileSearch}
        title={t(incomplete ? 'search.incompleteEmpty' : 'search.empty')}
        onClear={onClear}
      />
    )
  return (
    <section aria-label={t('search.resultsLabel')} className="flex min-h-0 flex-1 flex-col">
      <p className="px-3 pt-3 text-muted-foreground text-xs">{t('search.count', { count: results.length })}</p>
      {(truncated || incomplete) && (
        <p className="px-3 text-warning text-xs">
          {[truncated && t('search.truncated'), incomplete && t('search.incomplete')].filter(Boolean).join(' ')}
        </p>
      )}
      <VirtualList
        items={results}
        getItemKey={({ path }) => path}
        rowHeight={44}
        className="min-h-0 flex-1 py-1"
        rowClassName="px-1"
      >
        {({ path, name, isDir, size }) => (
          <button
            type="button"
            title={path}
            onClick={() => (isDir ? onFolder(path) : onFile(path))}
            className="flex h-11 w-full items-center gap-2 rounded-md px-2 text-left text-sm hover:bg-muted"
          >
            {isDir ? <Folder aria-hidden className="size-4 shrink-0 text-warning" /> : <FileIcon name={name} />}
            <span className="min-w-0 flex-1">
              <span className="block truncate">{name}</span>
              <span className="block truncate text-muted-foreground text-xs">
                {parentFolder(path) || t('search.root')}
              </span>
            </span>
            {!isDir && <span className="text-muted-foreground text-xs tabular-nums">{formatFileSize(size)}</span>}
          </button>
        )}
      </VirtualList>
    </section>
  )
}
