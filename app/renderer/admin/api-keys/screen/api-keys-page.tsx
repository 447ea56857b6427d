import { Code, KeyRound, Plus } from 'lucide-react'
import { useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { usePagination } from '@/foundation/hooks/use-pagination'
import { lazyDialog } from '@/foundation/screens/lazy-dialog'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfirmDeleteDialog } from '@/foundation/ui/confirm-delete-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { Pagination } from '@/foundation/ui/pagination'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { SearchInput } from '@/foundation/ui/search-input'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { ApiKey, ApiKeyCreateRequest } from '../api-key'
import { useApiKeys } from '../use-api-keys'
import { ApiKeyTable } from './api-key-table'
import { CreatedKeyDialog } from './created-key-dialog'

const ApiKeyCreateDialog = lazyDialog(() => import('./api-key-create-dialog'), 'ApiKeyCreateDialog')
const ApiKeyCodeDialog = lazyDialog(() => import('./api-key-code-dialog'), 'ApiKeyCodeDialog')

export function ApiKeysPage() {
  const { t } = useTexts('api-keys')
  const { query, create, revoke, isAdmin } = useApiKeys()
  const creation = useDialog()
  const samples = useDialog()
  const revocation = useDialog<ApiKey>()
  // Not stored anywhere else: after its dialog was closed, the whole key can't be shown again.
  const [createdKey, setCreatedKey] = useState('')

  async function createKey(request: ApiKeyCreateRequest) {
    const response = await create.mutateAsync(request)
    creation.close()
    setCreatedKey(response?.key ?? '')
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t(isAdmin ? 'description' : 'descriptionSelf')}
        actions={
          <>
            {isAdmin && (
              <Button type="button" variant="outline" onClick={() => samples.open(true)}>
                <Code />
                {t('codeDialog.title')}
              </Button>
            )}
            <RefreshButton refreshing={query.isLoading} />
            <Button type="button" onClick={() => creation.open(true)}>
              <Plus />
              {t('addKey')}
            </Button>
          </>
        }
      />
      <DataState query={query} skeleton={<TableSkeleton />}>
        {(keys) => <ApiKeyList keys={keys} isAdmin={isAdmin} onRevoke={revocation.open} />}
      </DataState>
      <ConfirmDeleteDialog
        {...revocation.dialog}
        title={t('revoke.title')}
        description={t('revoke.description', { name: revocation.subject?.name })}
        confirmValue={revocation.subject?.name ?? ''}
        confirmLabel={t('revoke.confirmLabel')}
        onConfirm={() => revocation.subject && revoke.mutateAsync(revocation.subject.id)}
      />
      <ApiKeyCreateDialog {...creation.dialog} allowAdminKeys={isAdmin} onCreate={createKey} />
      {isAdmin && <ApiKeyCodeDialog {...samples.dialog} />}
      <CreatedKeyDialog apiKey={createdKey} onClose={() => setCreatedKey('')} />
    </div>
  )
}

interface ApiKeyListProps {
  keys: ApiKey[]
  isAdmin: boolean
  onRevoke: (key: ApiKey) => void
}

function ApiKeyList({ keys, isAdmin, onRevoke }: ApiKeyListProps) {
  const { t } = useTexts('api-keys')
  const [search, setSearch] = useState('')
  const matchesSearch = createTextFilter(search)
  // Unlike names, prefixes are case-sensitive.
  const found = keys.filter(({ name, prefix }) => matchesSearch(name) || prefix.includes(search.trim()))
  const { pageItems, pagination, setPage, setPageSize, resetPage } = usePagination(found)
  return (
    <div className="flex flex-col gap-4">
      <SearchInput
        value={search}
        onChange={(text) => {
          setSearch(text)
          resetPage()
        }}
        placeholder={t('searchPlaceholder')}
      />
      {found.length === 0 ? (
        <EmptyState
          icon={KeyRound}
          title={t(isAdmin ? 'emptyTitle' : 'emptyTitleSelf')}
          description={t(isAdmin ? 'emptyDescription' : 'emptyDescriptionSelf')}
          onClear={search !== '' && (() => setSearch(''))}
        />
      ) : (
        <>
          <ApiKeyTable keys={pageItems} isAdmin={isAdmin} onRevoke={onRevoke} />
          <Pagination {...pagination} onPageChange={setPage} onPageSizeChange={setPageSize} />
        </>
      )}
    </div>
  )
}
