import { useQueryClient } from '@tanstack/react-query'
import { Pencil, Trash2 } from 'lucide-react'
import { useEffect } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DialogDescription, DialogFooter, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { knowledgeKeys } from '@/knowledge/sources/knowledge-keys'
import { useKnowledgeLabels } from '../knowledge-labels'
import type { KnowledgeSource, KnowledgeVersion } from '../knowledge-source'
import { KnowledgeData, KnowledgeEmptyState } from '../knowledge-states'
import { KnowledgeStatusBadge } from '../knowledge-status-badge'
import {
  knowledgeStatusPollInterval,
  useKnowledgeFacts,
  useKnowledgeRead,
  useKnowledgeSource,
  useKnowledgeStatus,
  useKnowledgeVersions,
} from '../use-knowledge-sources'
import { KnowledgeProcessingPanel } from './processing-panel'
import { SourceContent } from './source-content'
import { SourceOverview } from './source-overview'
import { KnowledgeVersionHistory } from './version-history'

interface SourceDetailProps {
  teamId: string
  sourceId: string
  /** The source from the list, shown until the complete one has loaded. */
  listed?: KnowledgeSource
  /** Undefined if the user isn't allowed to do this, like the next three. */
  onUpdate?: (source: KnowledgeSource) => void
  onRetry?: (source: KnowledgeSource) => Promise<void>
  onRemove?: (source: KnowledgeSource) => void
  onRestore?: (version: KnowledgeVersion, expectedCurrentVersionId?: string) => Promise<unknown>
  isRetrying: boolean
}

/** The content of a source's dialog: overview, passages, processing and versions. */
export function SourceDetail({ teamId, sourceId, listed, ...tasks }: SourceDetailProps) {
  const { t } = useTexts('knowledge')
  const { kindText } = useKnowledgeLabels()
  const { onUpdate, onRetry, onRemove, onRestore, isRetrying } = tasks
  const record = useKnowledgeSource(teamId, sourceId)
  const read = useKnowledgeRead(teamId, sourceId)
  const status = useKnowledgeStatus(teamId, sourceId)
  const versions = useKnowledgeVersions(teamId, sourceId)
  const facts = useKnowledgeFacts(teamId, sourceId)
  useRefetchAfterProcessing(knowledgeStatusPollInterval(status.data) !== false)

  const source = record.data ?? listed ?? read.data?.source
  const version = status.data?.current_version?.version_number

  return (
    <>
      <DialogHeader>
        <DialogTitle>{source?.title || t('detail.title')}</DialogTitle>
        <DialogDescription render={<div />} className="flex flex-wrap items-center gap-2">
          {source ? (
            <>
              <Badge variant="outline">{kindText(source.source_kind)}</Badge>
              <KnowledgeStatusBadge status={source.status} />
              {version !== undefined && <Badge variant="secondary">v{version}</Badge>}
            </>
          ) : (
            t('states.loading')
          )}
        </DialogDescription>
      </DialogHeader>
      {/* A source that is known from elsewhere is shown even if its own request fails. */}
      <KnowledgeData query={source ? { ...record, data: source, error: null } : record}>
        {(shown) => (
          <Tabs defaultValue="overview">
            <TabsList>
              <TabsTrigger value="overview">{t('detail.tabs.overview')}</TabsTrigger>
              <TabsTrigger value="content">{t('detail.tabs.content')}</TabsTrigger>
              <TabsTrigger value="processing">{t('detail.tabs.processing')}</TabsTrigger>
              <TabsTrigger value="versions">{t('detail.tabs.versions')}</TabsTrigger>
            </TabsList>
            <TabsContent value="overview">
              <SourceOverview source={shown} facts={facts} />
            </TabsContent>
            <TabsContent value="content">
              <KnowledgeData
                query={read}
                loadingLabel={t('detail.loadingContent')}
                errorTitle={t('detail.contentError')}
              >
                {(content) => <SourceContent source={shown} read={content} />}
              </KnowledgeData>
            </TabsContent>
            <TabsContent value="processing">
              <KnowledgeData
                query={status}
                isEmpty={(response) => !response}
                empty={<KnowledgeEmptyState title={t('ingestion.notStarted')} description={t('ingestion.noStatus')} />}
              >
                {(response) => (
                  <KnowledgeProcessingPanel
                    source={shown}
                    status={response}
                    onRetry={onRetry && (() => onRetry(shown))}
                    isRetrying={isRetrying}
                  />
                )}
              </KnowledgeData>
            </TabsContent>
            <TabsContent value="versions" className="flex flex-col gap-3">
              {onUpdate && (
                <Button type="button" variant="outline" className="self-end" onClick={() => onUpdate(shown)}>
                  <Pencil />
                  {t('actions.update')}
                </Button>
              )}
              <KnowledgeData
                query={versions}
                loadingLabel={t('detail.tabs.versions')}
                errorTitle={t('detail.tabs.versions')}
              >
                {(history) => (
                  <KnowledgeVersionHistory
                    source={shown}
                    history={history}
                    onRestore={onRestore && ((version) => onRestore(version, history.current_version_id))}
                  />
                )}
              </KnowledgeData>
            </TabsContent>
          </Tabs>
        )}
      </KnowledgeData>
      {source && onRemove && (
        <DialogFooter>
          <Button type="button" variant="destructive-outline" onClick={() => onRemove(source)}>
            <Trash2 />
            {t('actions.delete')}
          </Button>
        </DialogFooter>
      )}
    </>
  )
}

/**
 * Processing changes the passages, facts, versions and the source itself, but no event reports that. So everything is
 * refetched when it ends.
 */
function useRefetchAfterProcessing(isProcessing: boolean) {
  const cache = useQueryClient()
  useEffect(() => {
    if (!isProcessing) return
    return () => void cache.invalidateQueries({ queryKey: knowledgeKeys.all })
  }, [isProcessing, cache])
}
