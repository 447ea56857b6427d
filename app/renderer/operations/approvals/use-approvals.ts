import { useQuery, useQueryClient } from '@tanstack/react-query'
import { invalidateCoalesced } from '@/foundation/cache/invalidate-coalesced'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { normalizeRows } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useTexts } from '@/foundation/texts/use-texts'

/** A command that an agent may only run after a user has approved it. */
export interface ExecApproval {
  id: string
  agentId: string
  command: string
  /** ISO text or milliseconds. */
  createdAt: string | number
}

const KEY = ['approvals']

/** The commands that await approval, updated live, and the mutations to approve or deny them. */
export function useApprovals() {
  const ws = useWs()
  const cache = useQueryClient()
  const { t } = useTexts('approvals')

  const query = useQuery({
    queryKey: KEY,
    queryFn: async () => {
      const response = await ws.call<{ pending?: ExecApproval[] | null }>('exec.approval.list')
      return normalizeRows(response?.pending, { agentId: '', command: '' })
    },
    // Events only update the list while the screen is open, so it is refetched whenever it opens.
    staleTime: 0,
  })
  const invalidate = () => void invalidateCoalesced(cache, KEY)
  useWsEvent(GATEWAY_EVENTS.EXEC_APPROVAL_REQUESTED, invalidate)
  useWsEvent(GATEWAY_EVENTS.EXEC_APPROVAL_RESOLVED, invalidate)

  const removeFromCache = (id: string) =>
    cache.setQueryData<ExecApproval[]>(KEY, (pending) => pending?.filter((one) => one.id !== id))

  const approve = useAppMutation({
    mutationKey: ['approve-command'],
    mutationFn: async ({ id, always = false }: { id: string; always?: boolean }) => {
      await ws.call('exec.approval.approve', { id, always })
      removeFromCache(id)
    },
    invalidatesWhenLost: [KEY],
    successToast: (_, { always }) => [t('toast.approved'), t(always ? 'toast.alwaysAllowed' : 'toast.actionApproved')],
    errorToast: ({ message }) => [t('toast.failedApprove'), message || t('toast.unknownError')],
  })
  const deny = useAppMutation({
    mutationKey: ['deny-command'],
    mutationFn: async (id: string) => {
      await ws.call('exec.approval.deny', { id })
      removeFromCache(id)
    },
    invalidatesWhenLost: [KEY],
    successToast: [t('toast.denied'), t('toast.actionDenied')],
    errorToast: ({ message }) => [t('toast.failedDeny'), message || t('toast.unknownError')],
  })

  return { query, approve, deny }
}
