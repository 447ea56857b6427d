import { useQuery } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useWs } from '@/foundation/connection/use-ws'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { getInviteError } from './invitation'
import { logAndRethrow } from './log-and-rethrow'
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
      const response = await ws
        .call<{ users?: TenantUser[] | null }>('tenants.users.list', { tenant_id: tenantId })
        .catch(logAndRethrow('Failed to fetch tenant users'))
      return normalizeRows(response?.users, {})
    },
    enabled: tenantId !== '',
  })
}

export function useRemoveMember() {
  const tenantId = useAuthStore((state) => state.tenantId)
  const { t } = useTexts('admin')
  return useAppMutation({
    mutationFn: (userId: string, { ws }) =>
      ws
        .call('tenants.users.remove', { tenant_id: tenantId, user_id: userId })
        .catch(logAndRethrow('Failed to remove user:')),
    // Removing a member can also delete or reassign the assistants that they created.
    invalidates: [membersKey(tenantId), AGENT_ENTRIES],
    successToast: t('users.removeSuccess'),
    errorToast: () => t('common:errors.serverError'),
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
  return useAppMutation({
    creates: true,
    mutationFn: (invitation: Invitation, { http }) =>
      http.post(`/v1/tenants/${pathSegment(tenantId)}/invitations`, invitation),
    successToast: (_, { email }) => t('users.inviteSuccess', { email }),
    errorToast: (failure) => {
      const error = getInviteError(failure)
      return error === 'emailInvalid' ? undefined : t(`users.${error}`)
    },
  })
}
