import { Contact as ContactIcon, Merge, Unlink } from 'lucide-react'
import { useState } from 'react'
import type { Contact } from '@/foundation/people/contact'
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
import { ContactsTable } from './contacts-table'
import { MergeContactsDialog } from './merge-contacts-dialog'
import { CONTACT_CHANNEL_TYPES, type ContactFilter, useContacts, useUnmergeContacts } from './use-contacts'

const NO_FILTER: ContactFilter = { search: '', channel_type: '', contact_type: '' }
const TYPES = ['user', 'group', 'topic'] as const

export function ContactsPage() {
  const { t } = useTexts('contacts')
  const [filter, setFilter] = useState(NO_FILTER)
  const { query, pagination } = useContacts(filter)
  const unmerge = useUnmergeContacts()
  const merging = useDialog<Contact[]>()

  // Only visible rows can be selected, so changing the page or a filter clears the selection.
  const shown = JSON.stringify([filter, pagination.page, pagination.pageSize])
  const [selection, setSelection] = useState<{ shown: string; ids: string[] }>({ shown, ids: [] })
  if (selection.shown !== shown) setSelection({ shown, ids: [] })
  const select = (ids: string[]) => setSelection({ shown, ids })
  const selected = query.data?.items.filter(({ id }) => selection.ids.includes(id)) ?? []
  const isFiltered = Object.values(filter).some(Boolean)

  function unmergeSelected() {
    return unmerge.mutateAsync(selected.map(({ id }) => id)).then(
      () => select([]),
      // A toast shows the error; the selection stays.
      () => {},
    )
  }

  return (
    <div className="flex flex-col gap-4">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={<RefreshButton refreshing={query.isFetching} />}
      />
      <FilterBar
        search={<ContactSearch search={filter.search} onSearch={(search) => setFilter({ ...filter, search })} />}
      >
        <FilterSelect
          label={t('filters.channel')}
          allLabel={t('filters.allChannels')}
          value={filter.channel_type}
          onChange={(channel_type) => setFilter({ ...filter, channel_type })}
          choices={CONTACT_CHANNEL_TYPES}
        />
        <FilterSelect
          label={t('filters.type')}
          allLabel={t('filters.allTypes')}
          value={filter.contact_type}
          onChange={(contact_type) => setFilter({ ...filter, contact_type })}
          choices={TYPES.map((value) => ({ value, label: t(`filters.${value}`) }))}
        />
      </FilterBar>
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={8} />}
        isEmpty={({ items }) => items.length === 0}
        empty={
          <EmptyState
            icon={ContactIcon}
            title={t(isFiltered ? 'empty.filteredTitle' : 'empty.title')}
            description={t(isFiltered ? 'empty.filteredDescription' : 'empty.description')}
            onClear={isFiltered && (() => setFilter(NO_FILTER))}
          />
        }
      >
        {({ items }) => (
          <div>
            {selected.length > 0 && (
              // Covers the table header, so that selecting the first row doesn't move the rows under the pointer.
              <div className="sticky top-0 z-2 mt-px mr-px -mb-8.5 ml-10 flex h-8.25 items-center gap-2 rounded-tr-lg border-border border-b bg-background text-sm md:pl-3 pointer-coarse:-mb-13.5 pointer-coarse:h-13.25">
                <span>{t('selected', { count: selected.length })}</span>
                <Button type="button" size="xs" onClick={() => merging.open(selected)}>
                  <Merge />
                  {t('merge.action')}
                </Button>
                {selected.every(({ merged_id }) => merged_id) && (
                  <Button type="button" variant="outline" size="xs" onClick={unmergeSelected}>
                    <Unlink />
                    {t('merge.unmerge')}
                  </Button>
                )}
              </div>
            )}
            <ContactsTable contacts={items} selectedIds={selection.ids} onSelect={select} />
          </div>
        )}
      </DataState>
      <Pagination {...pagination} />
      {merging.subject && (
        <MergeContactsDialog
          key={merging.opening}
          {...merging.dialog}
          contacts={merging.subject}
          onMerged={() => select([])}
        />
      )}
    </div>
  )
}

/** Searches on submit instead of while typing, because the server searches the contacts of all channels. */
function ContactSearch({ search, onSearch }: { search: string; onSearch: (text: string) => void }) {
  const { t } = useTexts('contacts')
  return (
    <form
      className="flex w-full gap-2 sm:w-auto"
      onSubmit={(event) => {
        event.preventDefault()
        onSearch(String(new FormData(event.currentTarget).get('search')))
      }}
    >
      <SearchInput name="search" value={search} placeholder={t('search')} className="sm:w-72" />
      <Button type="submit" variant="outline">
        {t('filter')}
      </Button>
    </form>
  )
}
