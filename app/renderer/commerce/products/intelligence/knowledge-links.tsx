import { Link2, Trash2 } from 'lucide-react'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { DataState } from '@/foundation/ui/data-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { type IntelligenceMutations, useKnowledgeLinks } from '../use-product-intelligence'

interface KnowledgeLinksProps extends Pick<IntelligenceMutations, 'removeLink'> {
  productId: string
}

export function KnowledgeLinks({ productId, removeLink }: KnowledgeLinksProps) {
  const { t, tOr } = useTexts('product-catalog')
  const { canWrite } = useRights()
  return (
    <DataState
      query={useKnowledgeLinks(productId)}
      skeleton={<TableSkeleton rows={2} />}
      isEmpty={(links) => links.length === 0}
      empty={
        <p className="flex flex-col items-center gap-2 py-6 text-center text-muted-foreground text-sm">
          <Link2 aria-hidden className="size-5" />
          {t('intelligence.noLinks')}
        </p>
      }
    >
      {(links) => (
        <RowList>
          {links.map(({ id, knowledge_source_id, relation_kind, source }) => (
            <ListRow
              key={id}
              title={source?.title || knowledge_source_id}
              details={<span className="truncate">{source?.summary || t('intelligence.noSummary')}</span>}
              status={<Badge variant="outline">{tOr(`intelligence.relations.${relation_kind}`, relation_kind)}</Badge>}
              actions={
                canWrite && (
                  <IconButton label={t('intelligence.remove')} onClick={() => removeLink.mutate(id)}>
                    <Trash2 />
                  </IconButton>
                )
              }
            />
          ))}
        </RowList>
      )}
    </DataState>
  )
}
