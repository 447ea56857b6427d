import { Archive, ArchiveRestore, Eye, Pencil } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { customerPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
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

/** All eleven fit a laptop's window; in a narrower one the table scrolls, and its actions stay in reach. */
const COLUMNS = [
  ['name', 'md:w-[17%]'],
  ['phone', 'md:w-[12%]'],
  ['email', 'md:w-[12%]'],
  ['level', 'md:w-[6%]'],
  ['totalSpent', 'md:w-[5%]'],
  ['lastPurchase', 'md:w-[6%]'],
  ['dateOfBirth', 'md:w-[8%]'],
  ['gender', 'md:w-[5.5%]'],
  ['address', ''],
  ['staff', 'md:w-[8%]'],
  ['actions', 'md:w-28'],
] as const

export function CustomerTable({ customers, ...row }: CustomerTableProps) {
  const { t } = useTexts('customers')
  const staff = useStaff()
  return (
    <Table className="md:min-w-5xl md:table-fixed md:[&_td]:px-1.5 md:[&_th]:whitespace-normal md:[&_th]:px-1.5 md:[&_th]:leading-tight">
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
            <span className="flex min-w-0 items-center gap-1.5">
              <Link
                to={customerPath(id)}
                onClick={(event) => event.stopPropagation()}
                className="truncate font-medium hover:underline"
              >
                {display_name || t('anonymous')}
              </Link>
              {status === 'archived' && <Badge variant="secondary">{t('status.archived')}</Badge>}
            </span>
            <Tags tags={customer.tags} />
          </div>
        </div>
      </TableCell>
      <TableCell>
        <ContactCell value={getPrimaryPhone(customer)} count={phones?.length} />
      </TableCell>
      <TableCell>
        <ContactCell value={getPrimaryEmail(customer)} count={emails?.length} />
      </TableCell>
      <TableCell>
        {retail_details?.level_name ? <Badge variant="outline">{retail_details.level_name}</Badge> : '—'}
      </TableCell>
      {/* The list's answer doesn't tell what was bought. */}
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
                onSelect: () => restore.start(id),
              },
          ]}
        />
      </TableActions>
    </TableRow>
  )
}

function Tags({ tags }: Pick<Customer, 'tags'>) {
  const { visibleTags, overflowCount } = splitVisibleTags(tags, 2)
  if (visibleTags.length === 0) return null
  return (
    <span title={tags?.join(', ')} className="flex min-w-0 flex-wrap gap-1">
      {visibleTags.map((tag, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same tag may be there twice
        <Badge key={index} variant="secondary" className="min-w-0 max-w-full shrink">
          <span className="truncate">{tag}</span>
        </Badge>
      ))}
      {overflowCount > 0 && <Badge variant="secondary">+{overflowCount}</Badge>}
    </span>
  )
}

function ContactCell({ value, count = 1 }: { value: string; count?: number }) {
  if (!value) return '—'
  return (
    <span className="relative flex items-center gap-1">
      <span title={value} className="truncate tabular-nums">
        {value}
      </span>
      {count > 1 && <Badge variant="secondary">+{count - 1}</Badge>}
      {/* In a table it lies over the end of the text, when somebody comes to the row. */}
      <span className="md:absolute md:-right-1 md:rounded-sm md:bg-muted md:opacity-0 md:focus-within:opacity-100 md:group-hover/row:opacity-100 md:pointer-coarse:opacity-100">
        <CopyDetail value={value} />
      </span>
    </span>
  )
}
