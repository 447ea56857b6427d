import { Archive, ArchiveRestore, Eye, Pencil } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { customerPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { RowActions } from '@/foundation/ui/row-actions'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { CopyDetail } from '../copy-detail'
import { CustomerAvatar } from '../customer-avatar'
import {
  formatAddressLine,
  formatDateOfBirth,
  formatGenderLabel,
  getDefaultAddress,
  getPrimaryEmail,
  getPrimaryPhone,
  resolveStaffName,
  splitVisibleTags,
} from '../customer-texts'
import { useRestoreCustomer } from '../use-customer-changes'
import type { Customer } from '../use-customers'
import { useStaff } from '../use-staff'

interface CustomerTableProps {
  customers: Customer[]
  canManage: boolean
  onEdit: (customer: Customer) => void
  onArchive: (customer: Customer) => void
}

/** All columns fit on a laptop's screen. In a narrower window the table scrolls, and the actions stay visible. */
const COLUMNS = [
  ['name', 'not-stacked:w-50'],
  ['phone', 'not-stacked:w-33 not-stacked:pointer-coarse:w-46'],
  ['email', 'not-stacked:w-30 not-stacked:pointer-coarse:w-42'],
  ['level', 'not-stacked:w-16'],
  ['totalSpent', 'not-stacked:w-14'],
  ['lastPurchase', 'not-stacked:w-16'],
  ['dateOfBirth', 'not-stacked:w-21'],
  ['gender', 'not-stacked:w-15'],
  ['address', ''],
  ['staff', 'not-stacked:w-21'],
  ['actions', 'not-stacked:w-28 not-stacked:pointer-coarse:w-38'],
] as const

export function CustomerTable({ customers, ...row }: CustomerTableProps) {
  const { t } = useTexts('customers')
  const staff = useStaff()
  return (
    <Table className="not-stacked:min-w-264 not-stacked:pointer-coarse:min-w-304 not-stacked:table-fixed not-stacked:[&_td]:px-1.5 not-stacked:[&_th]:whitespace-normal not-stacked:[&_th]:px-1.5 not-stacked:[&_th]:leading-tight">
      <TableHeader>
        <TableRow>
          {COLUMNS.map(([column, className]) => (
            <TableHead key={column} actions={column === 'actions'} className={className}>
              {t(`table.${column}`)}
            </TableHead>
          ))}
        </TableRow>
      </TableHeader>
      <TableBody>
        {customers.map((customer) => (
          <CustomerRow key={customer.id} customer={customer} staff={staff} {...row} />
        ))}
      </TableBody>
    </Table>
  )
}

interface CustomerRowProps extends Omit<CustomerTableProps, 'customers'> {
  customer: Customer
  staff: ReturnType<typeof useStaff>
}

function CustomerRow({ customer, staff, canManage, onEdit, onArchive }: CustomerRowProps) {
  const { t, tOr } = useTexts('customers')
  const navigate = useNavigate()
  const restore = useRestoreCustomer()
  const { id, display_name, status, retail_details, phones, emails } = customer
  const open = () => navigate(customerPath(id))
  const address = formatAddressLine(getDefaultAddress(customer.shipping_addresses))
  return (
    <TableRow className="group/row">
      <TableCell main className="cursor-pointer" onClick={open} onKeyDown={({ key }) => key === ' ' && open()}>
        <div className="flex items-center gap-2.5">
          <CustomerAvatar name={display_name} status={status} />
          <div className="flex min-w-0 flex-col gap-0.5">
            <Link
              to={customerPath(id)}
              onClick={(event) => event.stopPropagation()}
              className="truncate font-medium hover:underline"
            >
              {display_name || t('anonymous')}
            </Link>
            <span className="flex min-w-0 flex-wrap gap-1 empty:hidden">
              {status === 'archived' && <Badge variant="outline">{t('status.archived')}</Badge>}
              <Tags tags={customer.tags} />
            </span>
          </div>
        </div>
      </TableCell>
      <TableCell>
        <ContactCell isWhole value={getPrimaryPhone(customer)} count={phones?.length} />
      </TableCell>
      <TableCell>
        <ContactCell value={getPrimaryEmail(customer)} count={emails?.length} />
      </TableCell>
      <TableCell>
        {retail_details?.level_name ? <Badge variant="outline">{retail_details.level_name}</Badge> : '—'}
      </TableCell>
      {/* The list response contains no purchases. */}
      <TableCell>—</TableCell>
      <TableCell>—</TableCell>
      <TableCell className="tabular-nums">{formatDateOfBirth(retail_details?.date_of_birth) || '—'}</TableCell>
      <TableCell className="whitespace-nowrap">{formatGenderLabel(customer.gender, tOr) || '—'}</TableCell>
      <TableCell>
        <span title={address} className="block truncate">
          {address || '—'}
        </span>
      </TableCell>
      <TableCell>{resolveStaffName(retail_details?.assigned_user_name, staff) || '—'}</TableCell>
      <TableActions>
        <RowActions
          actions={[
            { label: t('actions.view'), icon: Eye, onSelect: open },
            canManage && { label: t('actions.edit'), icon: Pencil, onSelect: () => onEdit(customer) },
            canManage &&
              status === 'active' && {
                label: t('actions.archive'),
                icon: Archive,
                onSelect: () => onArchive(customer),
              },
            canManage &&
              status === 'archived' && {
                label: t('actions.restore'),
                icon: ArchiveRestore,
                onSelect: () => restore.mutate(id),
              },
          ]}
        />
      </TableActions>
    </TableRow>
  )
}

function Tags({ tags }: Pick<Customer, 'tags'>) {
  const { visibleTags, overflowCount } = splitVisibleTags(tags, 2)
  const title = tags?.join(', ')
  return (
    <>
      {visibleTags.map((tag, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same tag may be there twice
        <Badge key={index} variant="secondary" title={title} className="min-w-0 max-w-full shrink">
          <span className="truncate">{tag}</span>
        </Badge>
      ))}
      {overflowCount > 0 && (
        <Badge variant="secondary" title={title}>
          +{overflowCount}
        </Badge>
      )}
    </>
  )
}

interface ContactCellProps {
  value: string
  count?: number
  /** Keeps the value on one line, even on phones. */
  isWhole?: boolean
}

function ContactCell({ value, count = 1, isWhole }: ContactCellProps) {
  if (!value) return '—'
  return (
    <span className={cn('relative flex items-center gap-1', isWhole && 'stacked:-mr-3')}>
      <span
        title={value}
        className={isWhole ? 'overflow-hidden text-ellipsis whitespace-nowrap tabular-nums' : 'truncate'}
      >
        {value}
      </span>
      {count > 1 && <Badge variant="secondary">+{count - 1}</Badge>}
      {/* In the table layout, the button covers the end of the text while the row is hovered or focused. */}
      <span className="stacked:-mr-2.5 stacked:-ml-2 not-stacked:absolute not-stacked:-right-1 not-stacked:rounded-sm not-stacked:bg-muted not-stacked:opacity-0 not-stacked:focus-within:opacity-100 not-stacked:group-hover/row:opacity-100 not-stacked:pointer-coarse:static not-stacked:pointer-coarse:-mx-2 not-stacked:pointer-coarse:bg-transparent not-stacked:pointer-coarse:opacity-100">
        <CopyDetail value={value} />
      </span>
    </span>
  )
}
