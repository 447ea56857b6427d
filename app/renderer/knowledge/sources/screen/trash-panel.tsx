import { RotateCcw } from 'lucide-react'
import { useState } from 'react'
import { usePendingPromise } from '@/foundation/hooks/use-pending-promise'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { LocalTime } from '@/foundation/ui/local-time'
import { Pagination } from '@/foundation/ui/pagination'
import { SearchInput } from '@/foundation/ui/search-input'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { useKnowledgeLabels } from '../knowledge-labels'
import { type KnowledgeSource, type KnowledgeSourceKind, SOURCE_KINDS } from '../knowledge-source'
import { KnowledgeData, KnowledgeEmptyState } from '../knowledge-states'
import { useKnowledgeMutations } from '../use-knowledge-mutations'
import { useKnowledgeTrash } from '../use-knowledge-sources'

const COLUMNS = ['title', 'kind', 'status', 'deletedAt', 'deletedBy'] as const

/** The deleted sources, which can be restored. */
export function KnowledgeTrashPanel({ teamId }: { teamId: string }) {
  const { t } = useTexts('knowledge')
  const { kindText } = useKnowledgeLabels()
  const [text, setText] = useState('')
  const [kind, setKind] = useState<KnowledgeSourceKind | ''>('')
  const { query, pagination } = useKnowledgeTrash(teamId, { query: text, sourceKinds: kind ? [kind] : [] })
  const { restoreDeletedSource } = useKnowledgeMutations(teamId)

  function clear() {
    setText('')
    setKind('')
  }

  return (
    <div className="flex flex-col gap-4">
      <FilterBar
        search={
          <SearchInput
            value={text}
            onChange={setText}
            delay={0}
            label={t('trash.searchLabel')}
            placeholder={t('trash.searchPlaceholder')}
          />
        }
      >
        <FilterSelect
          label={t('trash.kindFilter')}
          allLabel={t('trash.allKinds')}
          value={kind}
          onChange={setKind}
          choices={SOURCE_KINDS.map((value) => ({ value, label: kindText(value) }))}
        />
      </FilterBar>
      <KnowledgeData
        query={query}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <KnowledgeEmptyState
            title={t('trash.emptyTitle')}
            description={t('trash.emptyDescription')}
            onClear={(text !== '' || kind !== '') && clear}
          />
        }
      >
        {({ items }) => (
          <Table>
            <TableHeader>
              <TableRow>
                {COLUMNS.map((column) => (
                  <TableHead key={column}>{t(`trash.columns.${column}`)}</TableHead>
                ))}
                <TableHead actions>
                  <span className="sr-only">{t('trash.columns.actions')}</span>
                </TableHead>
              </TableRow>
            </TableHeader>
            <TableBody>
              {items.map((source) => (
                <DeletedRow key={source.id} source={source} onRestore={() => restoreDeletedSource.mutate(source.id)} />
              ))}
            </TableBody>
          </Table>
        )}
      </KnowledgeData>
      <Pagination {...pagination} />
    </div>
  )
}

function DeletedRow({ source, onRestore }: { source: KnowledgeSource; onRestore: () => Promise<void> }) {
  const { t } = useTexts('knowledge')
  const { kindText, statusText } = useKnowledgeLabels()
  const { isWaiting: isRestoring, waitFor } = usePendingPromise()
  const { deleted_at: deletedAt, deleted_by: deletedBy, status_before_delete: status } = source
  return (
    <TableRow>
      <TableCell main className="wrap-anywhere font-medium md:min-w-44">
        {source.title?.trim() || t('trash.untitled')}
      </TableCell>
      <TableCell>
        <span className="flex flex-wrap gap-1.5">
          <Badge variant="outline">{kindText(source.source_kind)}</Badge>
          {source.managed_by && <Badge variant="secondary">{t('trash.managed')}</Badge>}
        </span>
      </TableCell>
      <TableCell>{status && statusText(status)}</TableCell>
      <TableCell>
        <LocalTime date={deletedAt} />
      </TableCell>
      <TableCell>
        {deletedBy === 'legacy_unknown' ? (
          t('trash.legacyUnknown')
        ) : (
          <span title={deletedBy} className="block truncate font-mono text-xs md:max-w-24 xl:max-w-72">
            {deletedBy}
          </span>
        )}
      </TableCell>
      <TableActions>
        {source.managed_by ? (
          <span className="text-muted-foreground text-xs">{t('trash.managedHelp')}</span>
        ) : (
          <Button type="button" variant="outline" size="sm" loading={isRestoring} onClick={() => waitFor(onRestore())}>
            <RotateCcw />
            {isRestoring ? t('trash.restoring') : t('trash.restore')}
          </Button>
        )}
      </TableActions>
    </TableRow>
  )
}
