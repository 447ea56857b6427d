import type { UseQueryResult } from '@tanstack/react-query'
import { Brain, RotateCw, Trash2 } from 'lucide-react'
import type { Agent } from '@/agents/agent'
import { useAgentLabel } from '@/agents/use-agent-label'
import { usePagination } from '@/foundation/hooks/use-pagination'
import { useTexts } from '@/foundation/texts/use-texts'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { LocalTime } from '@/foundation/ui/local-time'
import { Pagination } from '@/foundation/ui/pagination'
import { RowActions } from '@/foundation/ui/row-actions'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { useDialog } from '@/foundation/ui/use-dialog'
import { type MemoryDocument, useMemoryChanges } from '../use-memory'
import { MemoryDocumentDialog } from './memory-document-dialog'
import { ScopeBadge } from './scope-badge'

interface MemoryDocumentsTableProps {
  query: UseQueryResult<MemoryDocument[]>
  /** The agent whose documents are shown. Undefined for the documents of all agents. */
  agent: Agent | undefined
  userLabel: (id: string) => string
  /** Clears the filters. False if none is active. */
  onClear: false | (() => void)
}

export function MemoryDocumentsTable({ query, agent, userLabel, onClear }: MemoryDocumentsTableProps) {
  const { t } = useTexts('memory')
  const { index, remove } = useMemoryChanges()
  const { pageItems, pagination, setPage, setPageSize } = usePagination(query.data ?? [])
  const viewing = useDialog<MemoryDocument>()
  const deleting = useDialog<MemoryDocument>()
  const agentLabel = useAgentLabel()

  return (
    <>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={5} />}
        isEmpty={(documents) => documents.length === 0}
        empty={
          <EmptyState
            icon={Brain}
            title={t('emptyTitle')}
            description={t(agent ? 'emptyAgentDescription' : 'emptyGlobalDescription')}
            onClear={onClear}
          />
        }
      >
        {() => (
          <div className="flex flex-col gap-3">
            <Table>
              <TableHeader>
                <TableRow>
                  <TableHead>{t('columns.path')}</TableHead>
                  {!agent && <TableHead>{t('columns.agent')}</TableHead>}
                  <TableHead>{t('columns.scope')}</TableHead>
                  <TableHead>{t('columns.hash')}</TableHead>
                  <TableHead>{t('columns.updated')}</TableHead>
                  <TableHead actions>{t('columns.actions')}</TableHead>
                </TableRow>
              </TableHeader>
              <TableBody>
                {pageItems.map((document) => (
                  <TableRow key={`${document.agent_id}/${document.path}/${document.user_id || 'global'}`}>
                    <TableCell>
                      <button
                        type="button"
                        onClick={() => viewing.open(document)}
                        className="wrap-anywhere text-left font-mono text-brand hover:underline md:w-max md:max-w-72 md:max-xl:text-xs"
                      >
                        {document.path}
                      </button>
                      {agent?.workspace && (
                        <p className="wrap-anywhere font-mono text-muted-foreground text-xs">{agent.workspace}</p>
                      )}
                    </TableCell>
                    {!agent && (
                      <TableCell>{agentLabel(document.agent_id) || document.agent_id.slice(0, 8) || '-'}</TableCell>
                    )}
                    <TableCell>
                      <ScopeBadge userId={document.user_id} />{' '}
                      {document.user_id && <span className="text-xs">{userLabel(document.user_id)}</span>}
                    </TableCell>
                    <TableCell className="font-mono text-xs">{document.hash.slice(0, 8)}</TableCell>
                    <TableCell className="md:max-xl:[&_time]:whitespace-normal">
                      <LocalTime date={document.updated_at} />
                    </TableCell>
                    <TableActions>
                      <RowActions
                        actions={[
                          { label: t('reindex'), icon: RotateCw, onSelect: () => index.mutate(document) },
                          {
                            label: t('delete.confirmLabel'),
                            icon: Trash2,
                            destructive: true,
                            onSelect: () => deleting.open(document),
                          },
                        ]}
                      />
                    </TableActions>
                  </TableRow>
                ))}
              </TableBody>
            </Table>
            <Pagination {...pagination} onPageChange={setPage} onPageSizeChange={setPageSize} />
          </div>
        )}
      </DataState>
      {viewing.subject && <MemoryDocumentDialog key={viewing.opening} {...viewing.dialog} document={viewing.subject} />}
      {deleting.subject && (
        <ConfirmDialog
          {...deleting.dialog}
          title={t('delete.title')}
          description={t('delete.description', { path: deleting.subject.path })}
          confirmLabel={t('delete.confirmLabel')}
          variant="destructive"
          onConfirm={() => deleting.subject && remove.mutateAsync(deleting.subject)}
        />
      )}
    </>
  )
}
