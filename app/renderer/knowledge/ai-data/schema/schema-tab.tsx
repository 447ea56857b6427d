import { Archive, ArchiveRestore, Columns3, Pencil, Plus } from 'lucide-react'
import { useId } from 'react'
import { joinCommaList } from '@/foundation/format/comma-list'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DescribedBy } from '@/foundation/ui/described-by'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RowActions } from '@/foundation/ui/row-actions'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { AIDataField, AIDataset } from '../ai-data'
import { TabHeading } from '../tab-heading'
import type { AIDataMutations } from '../use-ai-data-mutations'
import { FieldDialog } from './field-dialog'

interface SchemaTabProps {
  dataset: AIDataset
  mutations: AIDataMutations
}

export function SchemaTab({ dataset, mutations }: SchemaTabProps) {
  const { t } = useTexts('ai-data')
  const { canManage } = useRights()
  const editing = useDialog<{ datasetId: string; field?: AIDataField }>()
  const fields = dataset.fields ?? []
  return (
    <section className="flex flex-col gap-3">
      <TabHeading
        title={t('schema.title')}
        description={t('schema.description')}
        actions={
          <Button type="button" disabled={!canManage} onClick={() => editing.open({ datasetId: dataset.id })}>
            <Plus />
            {t('actions.addField')}
          </Button>
        }
      />
      {fields.length === 0 ? (
        <EmptyState icon={Columns3} title={t('schema.emptyTitle')} description={t('schema.emptyDescription')} />
      ) : (
        <ul className="divide-y divide-border rounded-lg border border-border bg-surface">
          {fields.map((field) => (
            <FieldBlock
              key={field.key}
              field={field}
              canManage={canManage}
              onEdit={() => editing.open({ datasetId: dataset.id, field })}
              onStatus={(action) => mutations.fieldStatus.mutate({ id: dataset.id, key: field.key, action })}
            />
          ))}
        </ul>
      )}
      {editing.subject && <FieldDialog key={editing.opening} {...editing.dialog} {...editing.subject} {...mutations} />}
    </section>
  )
}

interface FieldBlockProps {
  field: AIDataField
  canManage: boolean
  onEdit: () => void
  onStatus: (action: 'archive' | 'restore') => Promise<void>
}

function FieldBlock({ field, canManage, onEdit, onStatus }: FieldBlockProps) {
  const { t } = useTexts('ai-data')
  const disabledReason = canManage ? undefined : t('common:errors.forbidden')
  const { key, name, type, description, required, sensitive, archived } = field
  const options = joinCommaList(field.options)
  const id = useId()
  return (
    <li className="flex items-start gap-x-4 px-4 py-3">
      <div className="flex min-w-0 flex-1 flex-col gap-1">
        <div className="flex flex-wrap items-center gap-1.5">
          <h4 id={id} className="wrap-anywhere mr-1 font-medium text-sm">
            {name}
          </h4>
          <Badge variant="outline" className="font-mono">
            {key}
          </Badge>
          <Badge variant="secondary">{type}</Badge>
          {required && <Badge variant="secondary">{t('schema.required')}</Badge>}
          {sensitive && <Badge variant="info">{t('schema.sensitive')}</Badge>}
          {archived && <Badge variant="warning">{t('status.archived')}</Badge>}
        </div>
        {description && <p className="wrap-anywhere text-muted-foreground text-sm">{description}</p>}
        {options && (
          <p className="wrap-anywhere text-muted-foreground text-sm">
            {t('schema.options')}: {options}
          </p>
        )}
      </div>
      <div className="-my-1 -mr-2 flex">
        <DescribedBy id={id}>
          <RowActions
            actions={[
              { label: t('actions.edit'), icon: Pencil, disabledReason, onSelect: onEdit },
              {
                label: t(archived ? 'actions.restore' : 'actions.archive'),
                icon: archived ? ArchiveRestore : Archive,
                disabledReason,
                onSelect: () => onStatus(archived ? 'restore' : 'archive'),
              },
            ]}
          />
        </DescribedBy>
      </div>
    </li>
  )
}
