import { useQuery } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useWs } from '@/foundation/connection/use-ws'
import { useChange } from '@/foundation/data/use-change'
import { filledRows } from '@/foundation/data/without-nulls'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { getInviteError } from './invitation'
import { logFailure } from './log-failure'
import { AGENT_ENTRIES } from './use-agent-access'

/** Other roles are shown as the server sends them. */
type TenantRole = 'owner' | 'admin' | 'member' | 'viewer'

/** A member of the workspace. */
export interface TenantUser {
  user_id: string
  display_name?: string
  email?: string
  role: TenantRole
}

export const nameOfMember = ({ display_name, user_id }: TenantUser) => display_name || user_id

/** Owners and admins may use every assistant without a grant. */
export const isManager = ({ role }: TenantUser) => role === 'owner' || role === 'admin'

const membersKey = (tenantId: string) => ['members', tenantId]

export function useMembers() {
  const ws = useWs()
  const tenantId = useAuthStore((state) => state.tenantId)
  return useQuery({
    queryKey: membersKey(tenantId),
    queryFn: async () => {
      const answer = await ws
        .call<{ users?: TenantUser[] | null }>('tenants.users.list', { tenant_id: tenantId })
        .catch(logFailure('Failed to fetch tenant users'))
      return filledRows(answer?.users, {})
    },
    enabled: tenantId !== '',
  })
}

export function useRemoveMember() {
  const tenantId = useAuthStore((state) => state.tenantId)
  const { t } = useTexts('admin')
  return useChange({
    send: (userId: string, { ws }) =>
      ws
        .call('tenants.users.remove', { tenant_id: tenantId, user_id: userId })
        .catch(logFailure('Failed to remove user:')),
    // Removing a member can also delete or reassign the assistants that they created.
    stale: [membersKey(tenantId), AGENT_ENTRIES],
    done: t('users.removeSuccess'),
    failed: () => t('common:errors.serverError'),
  })
}

interface Invitation {
  email: string
  role: Exclude<TenantRole, 'owner'>
}

/** Shows no toast for an invalid email address, since the field shows the error. */
export function useInviteMember() {
  const tenantId = useAuthStore((state) => state.tenantId)
  const { t } = useTexts('admin')
  return useChange({
    creates: true,
    send: (invitation: Invitation, { http }) =>
      http.post(`/v1/tenants/${pathSegment(tenantId)}/invitations`, invitation),
    done: (_answer, { email }) => t('users.inviteSuccess', { email }),
    failed: (failure) => {
      const error = getInviteError(failure)
      return error === 'emailInvalid' ? undefined : t(`users.${error}`)
    },
  })
}
