import { Archive, ArchiveRestore, Eye, Pencil } from 'lucide-react'
import { Link, useNavigate } from 'react-router'
import { customerPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { RowActions } from '@/foundation/ui/row-actions'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { CopyButton } from '../copy-button'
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

const COLUMNS = [
  'name',
  'phone',
  'email',
  'level',
  'totalSpent',
  'lastPurchase',
  'dateOfBirth',
  'gender',
  'address',
  'staff',
  'actions',
] as const

export function CustomerTable({ customers, ...row }: CustomerTableProps) {
  const { t } = useTexts('customers')
  const staff = useStaff()
  return (
    // Eleven columns: each is as narrow as it can be.
    <Table className="md:[&_td]:px-2 md:[&_th]:whitespace-normal md:[&_th]:px-2 md:[&_th]:leading-tight">
      <TableHeader>
        <TableRow>
          {COLUMNS.map((column) => (
            <TableHead key={column} className={column === 'actions' ? `${STAYS_IN_REACH} bg-background` : undefined}>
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

/** Also while the table is wider than the window. */
const STAYS_IN_REACH = 'md:sticky md:right-0 md:border-border md:border-l'

interface CustomerRowProps extends Omit<CustomerTableProps, 'customers'> {
  customer: Customer
  staff: ReturnType<typeof useStaff>
}

function CustomerRow({ customer, staff, canManage, onEdit, onArchive }: CustomerRowProps) {
  const { t, tOr } = useTexts('customers')
  const navigate = useNavigate()
  const restore = useRestoreCustomer()
  const { id, display_name, status, retail_details, phones, emails } = customer
  const address = formatAddressLine(getDefaultAddress(customer.shipping_addresses))
  return (
    <TableRow className="bg-surface">
      <TableCell main>
        <div className="flex items-center gap-2.5">
          <CustomerAvatar name={display_name} status={status} />
          <div className="flex min-w-0 flex-col gap-0.5">
            <span className="flex items-center gap-1.5">
              <Link to={customerPath(id)} className="truncate font-medium hover:underline">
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
        <span title={address} className="block truncate md:max-w-48">
          {address || '—'}
        </span>
      </TableCell>
      <TableCell className="whitespace-nowrap">
        {resolveStaffName(retail_details?.assigned_user_name, staff) || '—'}
      </TableCell>
      <TableCell className={`${STAYS_IN_REACH} md:bg-inherit`}>
        <div className="flex justify-end">
          <RowActions
            actions={[
              { label: t('actions.view'), icon: Eye, onSelect: () => navigate(customerPath(id)) },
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
        </div>
      </TableCell>
    </TableRow>
  )
}

function Tags({ tags }: Pick<Customer, 'tags'>) {
  const { visibleTags, overflowCount } = splitVisibleTags(tags, 2)
  if (visibleTags.length === 0) return null
  return (
    <span title={tags?.join(', ')} className="flex gap-1 max-md:flex-wrap">
      {visibleTags.map((tag) => (
        <Badge key={tag} variant="secondary">
          {tag}
        </Badge>
      ))}
      {overflowCount > 0 && <Badge variant="secondary">+{overflowCount}</Badge>}
    </span>
  )
}

function ContactCell({ value, count = 1 }: { value: string; count?: number }) {
  if (!value) return '—'
  return (
    <span className="flex items-center gap-1">
      <span title={value} className="truncate tabular-nums md:max-w-36">
        {value}
      </span>
      {count > 1 && <Badge variant="secondary">+{count - 1}</Badge>}
      <CopyButton value={value} />
    </span>
  )
}
