import { useAuthStore } from '@/foundation/session/auth-store'
import { useTenants } from '@/foundation/session/use-tenants'
import { useWallet, type WorkspaceWallet } from './use-wallet'

/** What the workspace can still spend on AI, in micro-đồng: its balance less what running calls hold. */
export function useCreditBalance() {
  const enabled = useAuthStore((state) => state.connected)
  // Known without a connection too, so that the amount stays in view while a lost one returns.
  const { currentTenant } = useTenants()
  return useWallet(currentTenant?.id ?? '', { enabled, select: spendable })
}

const spendable = ({ balance_micro_vnd, held_micro_vnd }: WorkspaceWallet) => balance_micro_vnd - held_micro_vnd
