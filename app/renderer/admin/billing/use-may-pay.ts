import { useAuthStore } from '@/foundation/session/auth-store'

/** Whether the signed-in user may order plans, set the budget and choose models for the workspace. */
export function useMayPay(): boolean {
  return useAuthStore((state) => state.isOwner || state.role === 'owner' || state.role === 'admin')
}
