import { usePairings } from './use-pairings'

/** The number of requests that await approval. 0 while unknown, and for members without access. */
export function usePendingPairingCount(): number {
  return usePairings().data?.pending.length ?? 0
}
