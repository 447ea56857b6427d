import { History } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { PageHeader } from '@/foundation/ui/page-header'
import { Pagination } from '@/foundation/ui/pagination'
import { SearchInput } from '@/foundation/ui/search-input'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableBody, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { useSessionSearch, useSessions } from '../use-sessions'
import { SessionRow } from './session-row'

export function SessionsPage() {
  const { t } = useTexts('sessions')
  const [search, setSearch] = useState('')
  const all = useSessions()
  const found = useSessionSearch(search)
  const { query, pagination } = search ? found : all

  function searchFor(text: string) {
    setSearch(text)
    found.pagination.onPageChange(1)
  }
  return (
    <div className="flex flex-col gap-5">
      <PageHeader title={t('title')} description={t('description')} />
      <FilterBar search={<SearchInput value={search} onChange={searchFor} placeholder={t('search')} />} />
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <EmptyState
            icon={History}
            title={t(search ? 'empty.noMatch' : 'empty.title')}
            description={t(search ? 'empty.noMatchDescription' : 'empty.description')}
            onClear={search !== '' && (() => setSearch(''))}
          />
        }
      >
        {({ items }) => (
          <Table>
            <TableHeader>
              <TableRow>
                <TableHead>{t('columns.conversation')}</TableHead>
                <TableHead>{t('columns.agent')}</TableHead>
                <TableHead>{t('columns.context')}</TableHead>
                <TableHead className="text-right">{t('columns.messages')}</TableHead>
                <TableHead className="text-right">{t('columns.updated')}</TableHead>
              </TableRow>
            </TableHeader>
            <TableBody>
              {items.map((session) => (
                <SessionRow key={session.key} session={session} />
              ))}
            </TableBody>
          </Table>
        )}
      </DataState>
      <Pagination {...pagination} />
    </div>
  )
}
