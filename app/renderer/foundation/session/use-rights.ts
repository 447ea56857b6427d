import { type AuthState, hasMinimumRole, useAuthStore } from './auth-store'

export type Rights = ReturnType<typeof rightsOf>

/** What the signed-in member may do in the workspace. The server has the last word. */
export function useRights(): Rights {
  const role = useAuthStore((state) => state.role)
  const isOwner = useAuthStore((state) => state.isOwner)
  return rightsOf({ role, isOwner })
}

export function rightsOf({ role, isOwner }: Pick<AuthState, 'role' | 'isOwner'>) {
  const canManage = hasMinimumRole(role, 'admin')
  return {
    /** Owns the workspace, whatever the role. */
    isOwner,
    /** Owners and admins by their role: settings, people, and what customers see. */
    canManage,
    /** Orders plans, sets the budget and chooses the models. Topping up takes `canManage`. */
    canSpend: isOwner || canManage,
    /** Everybody but viewers: customers, products, records and documents. */
    canWrite: hasMinimumRole(role, 'operator'),
  }
}
