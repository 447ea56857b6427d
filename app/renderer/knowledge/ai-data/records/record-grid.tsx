import { Archive, ArchiveRestore, History, type LucideIcon, Pencil } from 'lucide-react'
import { getOwn } from '@/foundation/data/is-equal'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { TableActions, TableHead, TableRow } from '@/foundation/ui/table'
import { type VirtualRowProps, VirtualTable } from '@/foundation/ui/virtual-table'
import type { AIDataField, AIDataFieldType, AIDataRecord } from '../ai-data'
import { formatRecordCell } from './record-values'

interface RecordGridProps {
  fields: AIDataField[]
  records: AIDataRecord[]
  canWrite: boolean
  /** The keys of sensitive fields whose values are visible. */
  revealed: string[]
  onReveal: (revealed: string[]) => void
  onEdit: (record: AIDataRecord) => void
  onHistory: (record: AIDataRecord) => void
  onStatus: (record: AIDataRecord, action: 'archive' | 'restore') => Promise<void>
}

/** In pixels. */
const WIDTHS: Record<AIDataFieldType, number> = {
  text: 190,
  long_text: 240,
  number: 112,
  boolean: 96,
  date: 112,
  datetime: 150,
  enum: 140,
  url: 220,
  email: 220,
  json: 240,
}
const ACTIONS_WIDTH = 116

export function RecordGrid(props: RecordGridProps) {
  const { fields, records } = props
  const { t } = useTexts('ai-data')
  const header = (
    <TableRow>
      {fields.map(({ key, name }) => (
        <TableHead key={key} title={name} className="truncate">
          {name}
        </TableHead>
      ))}
      <TableHead actions>{t('data.actionsColumn')}</TableHead>
    </TableRow>
  )
  return (
    <VirtualTable
      items={records}
      getItemKey={({ id }) => id}
      rowHeight={41}
      isFixed
      columns={[...fields.map(({ type }) => WIDTHS[type] ?? WIDTHS.text), ACTIONS_WIDTH]}
      actions={3}
      header={header}
      className="max-h-[max(24rem,calc(100dvh-16rem))]"
    >
      {(record, row) => <RecordRow key={record.id} {...props} record={record} row={row} />}
    </VirtualTable>
  )
}

interface RecordRowProps extends Omit<RecordGridProps, 'records'> {
  record: AIDataRecord
  row: VirtualRowProps
}

function RecordRow({ record, row, ...props }: RecordRowProps) {
  const { fields, canWrite, revealed, onReveal, onEdit, onHistory, onStatus } = props
  const { t } = useTexts('ai-data')
  const disabledReason = canWrite ? undefined : t('common:errors.forbidden')
  const isActive = record.status === 'active'
  return (
    <TableRow {...row} className={cn(!isActive && 'text-muted-foreground')}>
      {fields.map((field) => (
        <Value
          key={field.key}
          field={field}
          value={getOwn(record.payload, field.key)}
          isRevealed={revealed.includes(field.key)}
          label={t(revealed.includes(field.key) ? 'actions.hide' : 'actions.reveal')}
          onToggle={() =>
            onReveal(
              revealed.includes(field.key) ? revealed.filter((key) => key !== field.key) : [...revealed, field.key],
            )
          }
        />
      ))}
      <TableActions className="px-2 py-1">
        <Action
          icon={Pencil}
          label={t('actions.edit')}
          disabledReason={disabledReason}
          onClick={() => onEdit(record)}
        />
        <Action icon={History} label={t('actions.history')} onClick={() => onHistory(record)} />
        <Action
          icon={isActive ? Archive : ArchiveRestore}
          label={t(isActive ? 'actions.archive' : 'actions.restore')}
          disabledReason={disabledReason}
          onClick={() => onStatus(record, isActive ? 'archive' : 'restore')}
        />
      </TableActions>
    </TableRow>
  )
}

interface ValueProps {
  field: AIDataField
  value: unknown
  isRevealed: boolean
  /** The label of the button that reveals or masks the whole column. */
  label: string
  onToggle: () => void
}

/** Kept simple for fast scrolling, because a wide dataset renders a thousand cells. */
function Value({ field, value, isRevealed, label, onToggle }: ValueProps) {
  const text = formatRecordCell(field, value, isRevealed)
  return (
    <td title={text.length > 12 ? text : undefined} className="truncate px-3">
      {text}
      {field.sensitive && (
        <button
          type="button"
          aria-label={`${label}: ${field.name}`}
          className="block text-brand text-xs hover:underline"
          onClick={onToggle}
        >
          {label}
        </button>
      )}
    </td>
  )
}

interface ActionProps {
  icon: LucideIcon
  label: string
  /** Why the action is disabled. */
  disabledReason?: string
  onClick: () => unknown
}

function Action({ icon: Icon, label, disabledReason, onClick }: ActionProps) {
  return (
    <Button
      type="button"
      variant="ghost"
      size="icon"
      title={disabledReason ?? label}
      aria-label={label}
      disabled={!!disabledReason}
      onClick={onClick}
    >
      <Icon />
    </Button>
  )
}
