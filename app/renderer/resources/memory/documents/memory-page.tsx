import { useState } from 'react'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { useAgents } from '@/agents/use-agents'
import { formatUserLabel } from '@/foundation/people/format-user-label'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import { EpisodicMemoryTab } from '../episodic/episodic-memory-tab'
import { useEmbeddingStatus, useMemoryChanges, useMemoryDocuments } from '../use-memory'
import { MemoryCreateDialog } from './memory-create-dialog'
import { MemoryDocumentsTable } from './memory-documents-table'
import { MemorySearchDialog } from './memory-search-dialog'

/** The documents and conversations that the workspace's agents remember. */
export function MemoryPage() {
  const { t } = useTexts('memory')
  const { agents } = useAgents()
  const agentChoices = useAgentChoices()
  const [agentId, setAgentId] = useState('')
  const [userId, setUserId] = useState('')
  const [tab, setTab] = useState<'documents' | 'episodic'>('documents')
  const query = useMemoryDocuments({ agentId: agentId || undefined, userId: userId || undefined })
  const { indexAll } = useMemoryChanges()
  const creating = useDialog()
  const searching = useDialog()

  const scopes = useKnownScopes(agentId)
  const { resolve } = useContactResolver(scopes)
  const agent = agents.find(({ id }) => id === agentId)

  function clear() {
    setAgentId('')
    setUserId('')
  }

  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={
          <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
            {t('description')}
            <EmbeddingBadge />
          </span>
        }
        actions={
          <>
            <RefreshButton refreshing={query.isFetching} />
            {agentId && (
              <>
                <Button type="button" variant="outline" onClick={() => searching.open(true)}>
                  {t('search')}
                </Button>
                <Button type="button" onClick={() => creating.open(true)}>
                  {t('create')}
                </Button>
              </>
            )}
          </>
        }
      />
      <FilterBar>
        <FilterSelect
          label={t('filters.agent')}
          allLabel={t('filters.allAgents')}
          value={agentId}
          onChange={(id) => {
            setAgentId(id)
            setUserId('')
          }}
          choices={agentChoices}
        />
        {tab === 'documents' && (
          <FilterSelect
            label={t('filters.scope')}
            allLabel={t('filters.allScope')}
            value={userId}
            onChange={setUserId}
            choices={scopes.map((id) => ({ value: id, label: formatUserLabel(id, resolve) }))}
          />
        )}
        {tab === 'documents' && agentId && (
          <Button
            type="button"
            variant="outline"
            loading={indexAll.isPending}
            onClick={() => indexAll.mutate({ agent_id: agentId, user_id: userId })}
          >
            {t(indexAll.isPending ? 'indexing' : 'indexAll')}
          </Button>
        )}
      </FilterBar>
      <Tabs value={tab} onValueChange={setTab}>
        <TabsList>
          <TabsTrigger value="documents">{t('tabs.documents')}</TabsTrigger>
          <TabsTrigger value="episodic">{t('tabs.episodic')}</TabsTrigger>
        </TabsList>
        <TabsContent value="documents">
          <MemoryDocumentsTable
            onClear={(agentId !== '' || userId !== '') && clear}
            // Another filter starts on the first page.
            key={`${agentId}/${userId}`}
            query={query}
            agent={agent}
            userLabel={(id) => formatUserLabel(id, resolve)}
          />
        </TabsContent>
        <TabsContent value="episodic">
          <EpisodicMemoryTab key={agentId} agentId={agentId} />
        </TabsContent>
      </Tabs>
      <MemoryCreateDialog key={creating.opening} {...creating.dialog} agentId={agentId} knownUserIds={scopes} />
      <MemorySearchDialog {...searching.dialog} agentId={agentId} />
    </div>
  )
}

/** The users and groups that the agent's documents are about, regardless of the selected scope. */
function useKnownScopes(agentId: string): string[] {
  const query = useMemoryDocuments({ agentId: agentId || undefined })
  return [...new Set((query.data ?? []).flatMap(({ user_id }) => user_id || []))].sort()
}

function EmbeddingBadge() {
  const { t } = useTexts('memory')
  const { status } = useEmbeddingStatus()
  if (!status) return null
  return (
    <Badge variant={status.configured ? 'outline' : 'secondary'}>
      {t('embedding.title')}: {status.configured ? status.model : t('embedding.notConfigured')}
    </Badge>
  )
}
