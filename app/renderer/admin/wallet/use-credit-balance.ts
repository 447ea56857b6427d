import { useAuthStore } from '@/foundation/session/auth-store'
import { useTenants } from '@/foundation/session/use-tenants'
import { useWallet, type WorkspaceWallet } from './use-wallet'

/**
 * What the workspace can still spend on AI, in micro-đồng: its balance without the amount reserved for running calls.
 */
export function useCreditBalance() {
  const enabled = useAuthStore((state) => state.connected)
  // Also known while offline, so that the amount stays visible during a reconnect.
  const { currentTenant } = useTenants()
  return useWallet(currentTenant?.id ?? '', { enabled, select: spendable })
}

const spendable = ({ balance_micro_vnd, held_micro_vnd }: WorkspaceWallet) => balance_micro_vnd - held_micro_vnd
