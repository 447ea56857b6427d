import { useQueryClient } from '@tanstack/react-query'
import { Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { ConfirmDeleteDialog } from '@/foundation/ui/confirm-delete-dialog'
import { Dialog, DialogContent } from '@/foundation/ui/dialog'
import { PageHeader } from '@/foundation/ui/page-header'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import { knowledgeKeys } from '@/knowledge/sources/knowledge-keys'
import { KnowledgeComposerDialog } from '../composer/knowledge-composer-dialog'
import { SourceDetail } from '../detail/source-detail'
import type { KnowledgeSource } from '../knowledge-source'
import { KnowledgeEmptyState } from '../knowledge-states'
import { useKnowledgeMutations } from '../use-knowledge-mutations'
import { LibraryTab } from './library-tab'
import { ReviewTab } from './review-tab'
import { SearchTab } from './search-tab'
import type { SourceTasks } from './source-tasks'
import { KnowledgeTrashPanel } from './trash-panel'

type Tab = 'library' | 'search' | 'trash' | 'review'

export function KnowledgePage() {
  const tenantId = useAuthStore((state) => state.tenantId)
  // `tenantId` can be empty while disconnected. Keeping the last one keeps the page as it is.
  const [teamId, setTeamId] = useState(tenantId)
  if (tenantId && tenantId !== teamId) setTeamId(tenantId)
  const { t } = useTexts('knowledge')
  const { canManage, canWrite } = useRights()
  const { retrySource, deleteSource, restoreSourceVersion } = useKnowledgeMutations(teamId)
  const [tab, setTab] = useState<Tab>('library')
  if (!canManage && (tab === 'trash' || tab === 'review')) setTab('library')
  useClearTrashCache(!canManage)

  const detail = useDialog<{ id: string; listed?: KnowledgeSource }>()
  const composer = useDialog<{ source?: KnowledgeSource }>()
  const removal = useDialog<KnowledgeSource>()
  const opened = detail.subject
  const removed = removal.subject

  const onUpdate = canWrite ? (source: KnowledgeSource) => composer.open({ source }) : undefined
  const onRetry = canWrite ? (source: KnowledgeSource) => retrySource.mutate(source.id) : undefined
  const tasks: SourceTasks = {
    open: (source) => detail.open({ id: source.id, listed: source }),
    update: onUpdate,
    retry: onRetry,
    remove: canManage ? removal.open : undefined,
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('page.title')}
        description={t('page.description')}
        actions={
          canWrite && (
            <Button type="button" disabled={!teamId} onClick={() => composer.open({})}>
              <Plus />
              {t('actions.addKnowledge')}
            </Button>
          )
        }
      />
      {teamId ? (
        <Tabs value={tab} onValueChange={setTab}>
          <TabsList>
            <TabsTrigger value="library">{t('tabs.library')}</TabsTrigger>
            <TabsTrigger value="search">{t('tabs.search')}</TabsTrigger>
            {canManage && <TabsTrigger value="trash">{t('tabs.trash')}</TabsTrigger>}
            {canManage && <TabsTrigger value="review">{t('tabs.review')}</TabsTrigger>}
          </TabsList>
          {/* Keeps filters, page and search while another tab is active. */}
          <TabsContent value="library" keepMounted>
            <LibraryTab teamId={teamId} tasks={tasks} />
          </TabsContent>
          <TabsContent value="search" keepMounted>
            <SearchTab teamId={teamId} onOpen={(id, listed) => detail.open({ id, listed })} />
          </TabsContent>
          <TabsContent value="trash">
            <KnowledgeTrashPanel teamId={teamId} />
          </TabsContent>
          <TabsContent value="review">
            <ReviewTab teamId={teamId} />
          </TabsContent>
        </Tabs>
      ) : (
        <KnowledgeEmptyState title={t('page.noTenantTitle')} description={t('page.noTenantDescription')} />
      )}

      <Dialog {...detail.dialog}>
        {opened && (
          <DialogContent className="h-[min(42rem,calc(100dvh-4rem))] max-w-3xl">
            <SourceDetail
              key={opened.id}
              teamId={teamId}
              sourceId={opened.id}
              listed={opened.listed}
              onUpdate={onUpdate}
              onRetry={onRetry}
              isRetrying={retrySource.isPending}
              onRemove={tasks.remove}
              onRestore={
                canWrite
                  ? (version, expectedCurrentVersionId) =>
                      restoreSourceVersion.mutateAsync({
                        sourceId: opened.id,
                        versionId: version.id,
                        expectedCurrentVersionId,
                      })
                  : undefined
              }
            />
          </DialogContent>
        )}
        {/* Both dialogs can open on top of the source. They are nested in its dialog, so that Escape closes them first. */}
        {composer.subject && (
          <KnowledgeComposerDialog
            key={composer.opening}
            {...composer.dialog}
            teamId={teamId}
            source={composer.subject.source}
          />
        )}
        <ConfirmDeleteDialog
          {...removal.dialog}
          title={t('deleteDialog.title')}
          description={t('deleteDialog.description')}
          confirmValue={removed?.title?.trim() || t('composer.untitled')}
          confirmLabel={t('actions.moveToTrash')}
          onConfirm={async () => {
            if (!removed) return
            await deleteSource.mutateAsync(removed.id)
            if (removed.id === opened?.id) detail.close()
          }}
        />
      </Dialog>
    </div>
  )
}

/** Removes the trash from the cache when the user loses access to it. */
function useClearTrashCache(isForbidden: boolean) {
  const cache = useQueryClient()
  useEffect(() => {
    if (isForbidden) cache.removeQueries({ queryKey: [...knowledgeKeys.all, 'trash'] })
  }, [isForbidden, cache])
}
