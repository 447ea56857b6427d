import { useQuery, useQueryClient } from '@tanstack/react-query'
import { steadyRefresh } from '@/foundation/cache/steady-refresh'
import { GATEWAY_EVENTS } from '@/foundation/connection/gateway-events'
import { useWs } from '@/foundation/connection/use-ws'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { useChange } from '@/foundation/data/use-change'
import { filledRows } from '@/foundation/data/without-nulls'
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
      return filledRows(response?.pending, { agentId: '', command: '' })
    },
    // Events only update the list while the screen is open, so it is refetched whenever it opens.
    staleTime: 0,
  })
  const invalidate = () => void steadyRefresh(cache, KEY)
  useWsEvent(GATEWAY_EVENTS.EXEC_APPROVAL_REQUESTED, invalidate)
  useWsEvent(GATEWAY_EVENTS.EXEC_APPROVAL_RESOLVED, invalidate)

  const removeFromCache = (id: string) =>
    cache.setQueryData<ExecApproval[]>(KEY, (pending) => pending?.filter((one) => one.id !== id))

  const approve = useChange({
    key: ['approve-command'],
    send: async ({ id, always = false }: { id: string; always?: boolean }) => {
      await ws.call('exec.approval.approve', { id, always })
      removeFromCache(id)
    },
    staleWhenLost: [KEY],
    done: (_, { always }) => [t('toast.approved'), t(always ? 'toast.alwaysAllowed' : 'toast.actionApproved')],
    failed: ({ message }) => [t('toast.failedApprove'), message || t('toast.unknownError')],
  })
  const deny = useChange({
    key: ['deny-command'],
    send: async (id: string) => {
      await ws.call('exec.approval.deny', { id })
      removeFromCache(id)
    },
    staleWhenLost: [KEY],
    done: [t('toast.denied'), t('toast.actionDenied')],
    failed: ({ message }) => [t('toast.failedDeny'), message || t('toast.unknownError')],
  })

  return { query, approve, deny }
}
