import { Plus } from 'lucide-react'
import { useState } from 'react'
import { SelectField } from '@/foundation/form/fields'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import {
  type IntelligenceMutations,
  KNOWLEDGE_RELATION_KINDS,
  type KnowledgeRelationKind,
  useLinkableSources,
} from '../use-product-intelligence'

/** Links a document of the knowledge base to the product, so that the assistants use it in their answers. */
export function LinkSourceForm({ addLink }: Pick<IntelligenceMutations, 'addLink'>) {
  const { t } = useTexts('product-catalog')
  const sources = useLinkableSources()
  const [sourceId, setSourceId] = useState('')
  const [kind, setKind] = useState<KnowledgeRelationKind>('faq')

  /** Errors are shown in a toast, and the choice stays. */
  function add() {
    const link = { knowledge_source_id: sourceId, relation_kind: kind, priority: 100 }
    addLink.mutateAsync(link).then(
      () => setSourceId((current) => (current === sourceId ? '' : current)),
      () => {},
    )
  }

  return (
    <div className="grid items-end gap-3 sm:grid-cols-[1fr_11rem_auto]">
      <SelectField
        label={t('intelligence.link')}
        value={sourceId}
        onChange={setSourceId}
        noneLabel={t('intelligence.chooseSource')}
        choices={sources.map(({ id, title, canonical_ref }) => ({ value: id, label: title || canonical_ref }))}
      />
      <SelectField
        label={t('intelligence.relation')}
        value={kind}
        onChange={(next) => setKind(next)}
        choices={KNOWLEDGE_RELATION_KINDS.map((value) => ({ value, label: t(`intelligence.relations.${value}`) }))}
      />
      <Button type="button" disabled={sourceId === ''} loading={addLink.isPending} onClick={add}>
        <Plus />
        {t('intelligence.link')}
      </Button>
    </div>
  )
}
