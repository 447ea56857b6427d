import { Link2 } from 'lucide-react'
import type { Contact } from '@/foundation/people/contact'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Checkbox } from '@/foundation/ui/checkbox'
import { LocalTime } from '@/foundation/ui/local-time'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { TONE_BADGE_CLASSES } from '@/foundation/ui/tone'

interface ContactsTableProps {
  contacts: Contact[]
  selectedIds: string[]
  onSelect: (ids: string[]) => void
}

const COLUMNS = ['name', 'username', 'senderId', 'channel', 'type', 'lastSeen'] as const

export function ContactsTable({ contacts, selectedIds, onSelect }: ContactsTableProps) {
  const { t } = useTexts('contacts')
  const areAllSelected = contacts.every(({ id }) => selectedIds.includes(id))
  return (
    <Table>
      <TableHeader>
        <TableRow className="pointer-coarse:h-13">
          <TableHead className="w-px">
            <div className="flex items-center gap-3">
              <Checkbox
                className="flex"
                aria-label={t('selectAll')}
                checked={areAllSelected}
                indeterminate={selectedIds.length > 0 && !areAllSelected}
                onCheckedChange={() => onSelect(areAllSelected ? [] : contacts.map(({ id }) => id))}
              />
              <span aria-hidden className="not-stacked:hidden">
                {t('selectAll')}
              </span>
            </div>
          </TableHead>
          {COLUMNS.map((column) => (
            <TableHead key={column}>{t(`table.${column}`)}</TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <TableBody>
        {contacts.map((contact) => {
          const { id } = contact
          const isSelected = selectedIds.includes(id)
          return (
            <ContactRow
              key={id}
              contact={contact}
              isSelected={isSelected}
              onToggle={() => onSelect(isSelected ? selectedIds.filter((one) => one !== id) : [...selectedIds, id])}
            />
          )
        })}
      </TableBody>
    </Table>
  )
}

interface ContactRowProps {
  contact: Contact
  isSelected: boolean
  onToggle: () => void
}

function ContactRow({ contact, isSelected, onToggle }: ContactRowProps) {
  const { t } = useTexts('contacts')
  const { display_name, username, sender_id, thread_id, channel_type, contact_type, merged_id, last_seen_at } = contact
  return (
    <TableRow selected={isSelected} onClick={onToggle}>
      <TableCell onClick={(event) => event.stopPropagation()}>
        <Checkbox
          className="flex"
          aria-label={t('select', { name: display_name || username || sender_id })}
          checked={isSelected}
          onCheckedChange={onToggle}
        />
      </TableCell>
      <TableCell main className="not-stacked:min-w-36">
        <span className="flex items-center gap-1.5">
          <span className="wrap-anywhere font-medium">{display_name || <Nothing />}</span>
          {merged_id && (
            <span title={t('merged')}>
              <Link2 aria-label={t('merged')} className="size-3.5 text-brand" />
            </span>
          )}
        </span>
      </TableCell>
      <TableCell>{username ? `@${username}` : <Nothing />}</TableCell>
      <TableCell>
        <code className="wrap-anywhere font-mono text-xs not-stacked:block not-stacked:w-max not-stacked:max-w-56">
          {sender_id}
          {thread_id && <span className="text-muted-foreground">:topic:{thread_id}</span>}
        </code>
      </TableCell>
      <TableCell>
        <Badge variant="outline">{channel_type}</Badge>
      </TableCell>
      <TableCell>
        {contact_type === 'user' ? (
          <Badge className={TONE_BADGE_CLASSES.brand}>{t('filters.user')}</Badge>
        ) : contact_type === 'topic' ? (
          <Badge variant="outline">{t('filters.topic')}</Badge>
        ) : (
          <Badge variant="secondary">{t('filters.group')}</Badge>
        )}
      </TableCell>
      <TableCell className="stacked:text-xs">
        <LocalTime date={last_seen_at} form="dateTime" none={<Nothing />} />
      </TableCell>
    </TableRow>
  )
}

function Nothing() {
  return <span className="text-muted-foreground">—</span>
}
