import { Trash2, UserPlus, Users } from 'lucide-react'
import { useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { useRights } from '@/foundation/session/use-rights'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { SearchInput } from '@/foundation/ui/search-input'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { TableActions, TableCell, TableHead, TableRow } from '@/foundation/ui/table'
import { useDialog } from '@/foundation/ui/use-dialog'
import { type VirtualRowProps, VirtualTable } from '@/foundation/ui/virtual-table'
import { isManager, nameOfMember, type TenantUser, useMembers, useRemoveMember } from '../use-members'
import { InviteMemberDialog } from './invite-member-dialog'

export function MembersTab() {
  const { t } = useTexts('admin')
  const { canManage } = useRights()
  const query = useMembers()
  const [search, setSearch] = useState('')
  const invitation = useDialog()
  const matchesSearch = createTextFilter(search)
  const matches = (member: TenantUser) => matchesSearch(member.user_id, nameOfMember(member))

  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <SearchInput value={search} onChange={setSearch} placeholder={t('common.search')} />
        {canManage && (
          <Button type="button" onClick={() => invitation.open(true)}>
            <UserPlus />
            {t('users.inviteMember')}
          </Button>
        )}
      </div>
      <DataState
        query={query}
        skeleton={<TableSkeleton />}
        errorTitle={() => t('common:errors.serverError')}
        isEmpty={(members) => !members.some(matches)}
        empty={<EmptyState icon={Users} title={t('users.none')} onClear={search !== '' && (() => setSearch(''))} />}
      >
        {(members) => <MemberTable members={members.filter(matches)} />}
      </DataState>
      <InviteMemberDialog key={invitation.opening} {...invitation.dialog} />
    </div>
  )
}

function MemberTable({ members }: { members: TenantUser[] }) {
  const { t } = useTexts('admin')
  return (
    <VirtualTable
      items={members}
      getItemKey={({ user_id }) => user_id}
      rowHeight={49}
      columns={[360, 140, 90]}
      actions={1}
      className="max-h-[max(24rem,calc(100dvh-18rem))] max-md:min-h-0"
      header={
        <TableRow>
          <TableHead>{t('users.id')}</TableHead>
          <TableHead>{t('users.role')}</TableHead>
          <TableHead actions>{t('users.actions')}</TableHead>
        </TableRow>
      }
    >
      {(member, row) => <MemberRow key={member.user_id} member={member} row={row} />}
    </VirtualTable>
  )
}

function MemberRow({ member, row }: { member: TenantUser; row: VirtualRowProps }) {
  const { t, tOr } = useTexts('admin')
  const remove = useRemoveMember()
  const { user_id, email, role } = member
  return (
    <TableRow {...row}>
      <TableCell>
        <span className="wrap-anywhere font-medium">{nameOfMember(member)}</span>
        <span className="wrap-anywhere block text-muted-foreground text-xs">{email || t('users.noEmail')}</span>
      </TableCell>
      <TableCell>
        <Badge variant={isManager(member) ? 'default' : 'secondary'}>{tOr(`users.roles.${role}`, role)}</Badge>
      </TableCell>
      <TableActions>
        <IconButton
          label={t('users.remove', { name: nameOfMember(member) })}
          className="text-danger"
          onClick={() => window.confirm(t('users.removeConfirm', { id: user_id })) && remove.mutate(user_id)}
        >
          <Trash2 />
        </IconButton>
      </TableActions>
    </TableRow>
  )
}
