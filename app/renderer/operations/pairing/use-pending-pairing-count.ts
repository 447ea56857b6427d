import { usePairings } from './use-pairings'

/** Devices that wait for somebody to approve them; 0 while unknown and for members who may not know. */
export function usePendingPairingCount(): number {
  return usePairings().data?.pending.length ?? 0
}
