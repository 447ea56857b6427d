import { queryKeys } from '@/foundation/cache/query-keys'
import type { GatewayMethod } from '@/foundation/connection/gateway-methods'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'
import type { PairedDevice, PairingRequest } from './use-pairings'

/** The mutations to approve or deny a pairing request, and to revoke a pairing. */
export function usePairingDecisions() {
  const { t } = useTexts('nodes')
  return {
    approve: useDecision('device.pair.approve', ({ code }: PairingRequest) => ({ code }), t('toast.failedApprove')),
    deny: useDecision('device.pair.deny', ({ code }: PairingRequest) => ({ code }), t('toast.failedDeny')),
    revoke: useDecision(
      'device.pair.revoke',
      ({ sender_id, channel }: PairedDevice) => ({ senderId: sender_id, channel }),
      t('toast.failedRevoke'),
    ),
  }
}

function useDecision<Subject>(method: GatewayMethod, paramsOf: (subject: Subject) => object, errorTitle: string) {
  return useAppMutation({
    mutationKey: [method],
    mutationFn: (subject: Subject, { ws }) => ws.call(method, paramsOf(subject)),
    invalidates: [queryKeys.pairing.all],
    errorToast: ({ message }) => [errorTitle, message],
  })
}
