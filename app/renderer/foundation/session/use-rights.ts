import { type AuthState, hasMinimumRole, useAuthStore } from './auth-store'

export type Rights = ReturnType<typeof rightsOf>

/** What the user may do in the workspace. Use it to hide or disable controls. The server checks each request itself. */
export function useRights(): Rights {
  const role = useAuthStore((state) => state.role)
  const isOwner = useAuthStore((state) => state.isOwner)
  return rightsOf({ role, isOwner })
}

export function rightsOf({ role, isOwner }: Pick<AuthState, 'role' | 'isOwner'>) {
  const canManage = hasMinimumRole(role, 'admin')
  return {
    /** Whether the user owns the workspace, independently of the role. */
    isOwner,
    /** Owners and admins: may change settings, members, and everything that customers see. */
    canManage,
    /** May order plans, set the budget and choose the models. Topping up requires `canManage`. */
    canSpend: isOwner || canManage,
    /** Everyone except viewers: may change customers, products, records and documents. */
    canWrite: hasMinimumRole(role, 'operator'),
  }
}
