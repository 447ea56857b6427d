import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Fact, Facts } from '@/foundation/ui/facts'
import { LocalTime } from '@/foundation/ui/local-time'
import { useKnowledgeLabels } from '../knowledge-labels'
import type { KnowledgeFacts, KnowledgeSource } from '../knowledge-source'
import { KnowledgeData, KnowledgeEmptyState } from '../knowledge-states'
import type { useKnowledgeFacts } from '../use-knowledge-sources'

interface SourceOverviewProps {
  source: KnowledgeSource
  facts: ReturnType<typeof useKnowledgeFacts>
}

export function SourceOverview({ source, facts }: SourceOverviewProps) {
  const { t } = useTexts('knowledge')
  const { kindText } = useKnowledgeLabels()
  return (
    <div className="flex flex-col gap-4">
      <Facts className="rounded-lg border border-border bg-surface px-3 py-2.5">
        <Fact label={t('detail.sourceType')}>{kindText(source.source_kind)}</Fact>
        <Fact label={t('sources.columns.updated')}>
          <LocalTime date={source.updated_at} />
        </Fact>
      </Facts>
      {source.summary && <p className="wrap-anywhere whitespace-pre-line text-sm">{source.summary}</p>}
      <KnowledgeData
        query={facts}
        loadingLabel={t('detail.loadingFacts')}
        errorTitle={t('detail.factsError')}
        isEmpty={({ entities, relations }) => !entities?.length && !relations?.length}
        empty={<KnowledgeEmptyState title={t('detail.noFacts')} description={t('detail.noFactsDescription')} />}
      >
        {(found) => <ExtractedFacts facts={found} />}
      </KnowledgeData>
    </div>
  )
}

function ExtractedFacts({ facts }: { facts: KnowledgeFacts }) {
  const { t } = useTexts('knowledge')
  const entities = facts.entities ?? []
  const relations = facts.relations ?? []
  return (
    <div className="flex flex-col gap-4 text-sm">
      {entities.length > 0 && (
        <section className="flex flex-col gap-2">
          <h3 className="font-medium">{t('detail.entities')}</h3>
          <div className="flex flex-wrap gap-1.5">
            {entities.map(({ id, name, entity_kind: kind }) => (
              <Badge key={id} variant="info">
                <span className="truncate">
                  {name} · {kind}
                </span>
              </Badge>
            ))}
          </div>
        </section>
      )}
      {relations.length > 0 && (
        <section className="flex flex-col gap-2">
          <h3 className="font-medium">{t('detail.relations')}</h3>
          <ul className="divide-y divide-border rounded-lg border border-border bg-surface">
            {relations.map(({ id, relation_kind: kind, source_entity_id: from, target_entity_id: to }) => (
              <li key={id} className="wrap-anywhere px-3 py-2">
                {kind} · {from} {'->'} {to}
              </li>
            ))}
          </ul>
        </section>
      )}
    </div>
  )
}
