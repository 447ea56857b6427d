import { Sparkles, Upload } from 'lucide-react'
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
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import { missingDepsOf } from '../missing-deps'
import { type Skill, useDeleteSkill, useRescanDeps, useSkillRuntimes, useSkills } from '../use-skills'
import { type InstallState, MissingDepsPanel } from './missing-deps-panel'
import { SkillDetailDialog } from './skill-detail-dialog'
import { SkillEditDialog } from './skill-edit-dialog'
import { SkillTable } from './skill-table'

const SkillUploadDialog = lazyDialog(() => import('../upload/skill-upload-dialog'), 'SkillUploadDialog')

const TABS = ['core', 'custom'] as const
type SkillsPageTab = (typeof TABS)[number]

/** The platform's own skills, and those that users have uploaded. */
export function SkillsPage() {
  const { t } = useTexts('skills')
  const { skills, query } = useSkills()
  const runtimes = useSkillRuntimes()
  const rescan = useRescanDeps()
  const remove = useDeleteSkill()
  const [tab, setTab] = useState<SkillsPageTab>('core')
  const [text, setText] = useState('')
  const [installs, setInstalls] = useState<Record<string, InstallState>>({})
  const detail = useDialog<Skill>()
  const edit = useDialog<Skill>()
  const deletion = useDialog<Skill>()
  const upload = useDialog()

  const groups = {
    core: skills.filter((skill) => skill.is_system),
    custom: skills.filter((skill) => !skill.is_system),
  }
  const matchesSearch = createTextFilter(text)
  const found = groups[tab].filter(({ name, description }) => matchesSearch(name, description))
  const { pageItems, pagination, setPage, setPageSize, resetPage } = usePagination(found)

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={
          <>
            <RefreshButton refreshing={query.isFetching} />
            <Button type="button" variant="outline" onClick={() => rescan.mutate()}>
              {t('deps.rescan')}
            </Button>
            {tab === 'custom' && (
              <Button type="button" onClick={() => upload.open(true)}>
                <Upload />
                {t('upload.button')}
              </Button>
            )}
          </>
        }
      />
      <Tabs
        value={tab}
        onValueChange={(next) => {
          setTab(next)
          resetPage()
        }}
      >
        <TabsList>
          {TABS.map((one) => (
            <TabsTrigger key={one} value={one}>
              {t(`tabs.${one}`)} {query.data && <span className="tabular-nums">({groups[one].length})</span>}
            </TabsTrigger>
          ))}
        </TabsList>
        <TabsContent value={tab} className="flex flex-col gap-4">
          <MissingDepsPanel
            deps={missingDepsOf(groups[tab])}
            runtimes={tab === 'core' ? runtimes : undefined}
            installs={installs}
            onChange={(dep, state) => setInstalls((current) => ({ ...current, [dep]: state }))}
          />
          <SearchInput
            value={text}
            onChange={(next) => {
              setText(next)
              resetPage()
            }}
            placeholder={t('searchPlaceholder')}
          />
          <DataState
            query={query}
            skeleton={<TableSkeleton />}
            isEmpty={() => found.length === 0}
            empty={
              <EmptyState
                icon={Sparkles}
                title={t(text ? 'noMatchTitle' : 'emptyTitle')}
                description={t(text ? 'noMatchDescription' : 'emptyDescription')}
                onClear={text !== '' && (() => setText(''))}
              />
            }
          >
            {() => (
              <>
                <SkillTable
                  skills={pageItems}
                  isCustom={tab === 'custom'}
                  onOpen={detail.open}
                  onEdit={edit.open}
                  onDelete={deletion.open}
                />
                <Pagination {...pagination} onPageChange={setPage} onPageSizeChange={setPageSize} />
              </>
            )}
          </DataState>
        </TabsContent>
      </Tabs>
      {detail.subject && (
        <SkillDetailDialog key={`detail-${detail.opening}`} {...detail.dialog} skill={detail.subject} />
      )}
      {edit.subject && <SkillEditDialog key={`edit-${edit.opening}`} {...edit.dialog} skill={edit.subject} />}
      <ConfirmDeleteDialog
        {...deletion.dialog}
        title={t('delete.title')}
        description={t('delete.description', { name: deletion.subject?.name })}
        confirmValue={deletion.subject?.name ?? ''}
        confirmLabel={t('delete.confirmLabel')}
        onConfirm={() => deletion.subject?.id && remove.mutateAsync(deletion.subject.id)}
      />
      <SkillUploadDialog {...upload.dialog} />
    </div>
  )
}
