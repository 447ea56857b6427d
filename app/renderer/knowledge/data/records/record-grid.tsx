import { Archive, ArchiveRestore, History, Pencil } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { RowActions } from '@/foundation/ui/row-actions'
import { TableCell, TableHead, TableRow } from '@/foundation/ui/table'
import { VirtualTable } from '@/foundation/ui/virtual-table'
import type { AIDataField, AIDataFieldType, AIDataRecord } from '../ai-data'
import { formatRecordCell } from './record-values'

interface RecordGridProps {
  fields: AIDataField[]
  records: AIDataRecord[]
  canWrite: boolean
  /** The keys of sensitive fields whose values are shown in clear. */
  revealed: string[]
  onReveal: (revealed: string[]) => void
  onEdit: (record: AIDataRecord) => void
  onHistory: (record: AIDataRecord) => void
  onStatus: (record: AIDataRecord, action: 'archive' | 'restore') => Promise<void>
}

/** In pixels. */
const WIDTHS: Record<AIDataFieldType, number> = {
  ...{ text: 190, long_text: 240, number: 112, boolean: 96, date: 112 },
  ...{ datetime: 150, enum: 140, url: 220, email: 220, json: 240 },
}
const ACTIONS_WIDTH = 116
/** Stays in sight beside the many columns. */
const PINNED = 'sticky right-0 shadow-[inset_1px_0_var(--border)]'

export function RecordGrid(props: RecordGridProps) {
  const { fields, records, canWrite, revealed, onReveal, onEdit, onHistory, onStatus } = props
  const { t } = useTexts('ai-data', 'common')
  const refusal = canWrite ? undefined : t('common:errors.forbidden')
  const header = (
    <TableRow>
      {fields.map(({ key, name }) => (
        <TableHead key={key} title={name} className="truncate">
          {name}
        </TableHead>
      ))}
      <TableHead className={`${PINNED} bg-background`}>{t('data.actionsColumn')}</TableHead>
    </TableRow>
  )
  return (
    <VirtualTable
      items={records}
      keyOf={({ id }) => id}
      rowHeight={fields.some(({ sensitive }) => sensitive) ? 53 : 41}
      isFixed
      columns={[...fields.map(({ type }) => WIDTHS[type] ?? WIDTHS.text), ACTIONS_WIDTH]}
      header={header}
      className="max-h-[max(24rem,calc(100dvh-16rem))]"
    >
      {(record, row) => (
        <TableRow key={record.id} {...row} className="group">
          {fields.map((field) => (
            <TableCell key={field.key} className="py-1">
              <Value field={field} value={record.payload[field.key]} revealed={revealed} onReveal={onReveal} />
            </TableCell>
          ))}
          <TableCell className={`${PINNED} whitespace-nowrap bg-surface px-2 py-1 group-hover:bg-muted`}>
            <RowActions
              actions={[
                {
                  label: t('actions.edit'),
                  icon: Pencil,
                  disabledReason: refusal,
                  onSelect: () => onEdit(record),
                },
                { label: t('actions.history'), icon: History, onSelect: () => onHistory(record) },
                record.status === 'active'
                  ? {
                      label: t('actions.archive'),
                      icon: Archive,
                      disabledReason: refusal,
                      onSelect: () => onStatus(record, 'archive'),
                    }
                  : {
                      label: t('actions.restore'),
                      icon: ArchiveRestore,
                      disabledReason: refusal,
                      onSelect: () => onStatus(record, 'restore'),
                    },
              ]}
            />
          </TableCell>
        </TableRow>
      )}
    </VirtualTable>
  )
}

interface ValueProps extends Pick<RecordGridProps, 'revealed' | 'onReveal'> {
  field: AIDataField
  value: unknown
}

function Value({ field, value, revealed, onReveal }: ValueProps) {
  const { t } = useTexts('ai-data')
  const isRevealed = revealed.includes(field.key)
  const text = formatRecordCell(field, value, isRevealed)
  return (
    <>
      <span title={text.length > 12 ? text : undefined} className="block truncate tabular-nums">
        {text}
      </span>
      {field.sensitive && (
        <button
          type="button"
          className="text-brand text-xs hover:underline"
          onClick={() => onReveal(isRevealed ? revealed.filter((key) => key !== field.key) : [...revealed, field.key])}
        >
          {t(isRevealed ? 'actions.hide' : 'actions.reveal')}
        </button>
      )}
    </>
  )
}
