import { Download, Plus, UsersRound, X } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { customerPath } from '@/foundation/routes'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { PageHeader } from '@/foundation/ui/page-header'
import { Pagination } from '@/foundation/ui/pagination'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { SearchInput } from '@/foundation/ui/search-input'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import { ArchiveCustomerDialog } from '../archive-customer-dialog'
import { CustomerFormDialog } from '../customer-form-dialog'
import { buildTagOptions } from '../customer-texts'
import { useCreateCustomer, useExportCustomers, useUpdateCustomer } from '../use-customer-changes'
import { type Customer, type CustomerStatus, useCustomerPages } from '../use-customers'
import { CustomerStatusSegment } from './customer-status-segment'
import { CustomerTable } from './customer-table'

export function CustomersPage() {
  const { t } = useTexts('customers')
  const navigate = useNavigate()
  const { canManage } = useRights()
  const [search, setSearch] = useState('')
  const [status, setStatus] = useState<CustomerStatus | ''>('')
  const [tag, setTag] = useState('')
  const filter = { search: search || undefined, status: status || undefined, tag: tag || undefined }
  const { query, pagination } = useCustomerPages(filter)
  const create = useCreateCustomer()
  const update = useUpdateCustomer()
  const exportAll = useExportCustomers()
  const creation = useDialog()
  const editing = useDialog<Customer>()
  const archiving = useDialog<Customer>()
  const isFiltered = search !== '' || status !== '' || tag !== ''
  const facets = query.data?.facets

  function clear() {
    setSearch('')
    setStatus('')
    setTag('')
  }

  const createButton = canManage && (
    <Button type="button" onClick={() => creation.open(true)}>
      <Plus />
      {t('actions.create')}
    </Button>
  )

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={
          <>
            <RefreshButton refreshing={query.isFetching} />
            {canManage && (
              <Button
                type="button"
                variant="outline"
                aria-label={t(exportAll.isFetching ? 'actions.exporting' : 'actions.export')}
                onClick={() => exportAll.fetch(filter)}
              >
                <Download />
                <span className="max-sm:hidden">
                  {t(exportAll.isFetching ? 'actions.exporting' : 'actions.export')}
                </span>
              </Button>
            )}
            {createButton}
          </>
        }
      />
      <div className="flex flex-wrap items-center justify-between gap-2">
        <FilterBar search={<SearchInput value={search} onChange={setSearch} placeholder={t('filters.search')} />}>
          <FilterSelect
            label={t('filters.tag')}
            allLabel={t('filters.allTags')}
            value={tag}
            onChange={setTag}
            choices={buildTagOptions(facets?.tags ?? [], tag)}
          />
          {isFiltered && (
            <Button type="button" variant="ghost" onClick={clear}>
              <X />
              {t('filters.clear')}
            </Button>
          )}
        </FilterBar>
        <CustomerStatusSegment value={status} onChange={setStatus} facets={facets} />
      </div>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <EmptyState
            icon={UsersRound}
            title={t(isFiltered ? 'empty.filteredTitle' : 'empty.title')}
            description={t(isFiltered ? 'empty.filteredDescription' : 'empty.description')}
            onClear={isFiltered && clear}
            action={createButton}
          />
        }
      >
        {({ items }) => (
          <CustomerTable customers={items} canManage={canManage} onEdit={editing.open} onArchive={archiving.open} />
        )}
      </DataState>
      <Pagination {...pagination} />
      <CustomerFormDialog
        key={`new-${creation.opening}`}
        {...creation.dialog}
        onSubmit={(buildInput) => create.mutateAsync(buildInput())}
        onSaved={(response) => response?.customer?.id && navigate(customerPath(response.customer.id))}
      />
      {editing.subject && (
        <CustomerFormDialog
          key={editing.opening}
          {...editing.dialog}
          customer={editing.subject}
          onSubmit={(buildInput, id) => update.mutateAsync({ id, buildInput })}
        />
      )}
      {archiving.subject && <ArchiveCustomerDialog {...archiving.dialog} customer={archiving.subject} />}
    </div>
  )
}
