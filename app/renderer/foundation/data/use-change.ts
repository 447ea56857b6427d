import { type QueryKey, useIsMutating, useQueryClient } from '@tanstack/react-query'
import { useId, useRef } from 'react'
import { isConflict, LostAnswer, SessionLeft } from '@/foundation/connection/api-error'
import { type Clients, useClients } from '@/foundation/connection/clients'
import { hasLeft, useAuthStore } from '@/foundation/session/auth-store'
import { connectionReturned } from '@/foundation/session/connection-returned'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { titleOfPressed } from '@/foundation/ui/described-by'
import { askToRepeat } from './repetition'
import { runInTurn, withTimeout } from './running-changes'
import { type FailureText, type ToastText, tellFailure } from './tell-failure'

export interface ChangeOptions<Input, Result> {
  /** Sends the change by one of the clients and resolves with the server's response. */
  send: (input: Input, clients: Clients) => Promise<Result>
  /**
   * The mutation key, for a change that the user can meet again while it runs: in another tab or panel, or after a visit
   * to another screen. With the record in it, as `['summarize', conversationId]`, `isRunning` is about that record alone.
   */
  key?: QueryKey
  /**
   * The record that is changed, as `['channel', id]`. Changes of one record run one after another, wherever they were
   * started, so all of them name it: the form, the switch and the deletion.
   */
  writes?: QueryKey | ((input: Input) => QueryKey)
  /**
   * In milliseconds, for changes with `writes`, because others wait for them. A response that takes longer counts as lost.
   */
  timeout?: number
  /**
   * For an input that contains the record as it was at the click, such as its revision: loads that part again. Only called
   * when the same user has changed the record since the click; a change by another user is a conflict.
   */
  rebase?: (input: Input, clients: Clients) => Promise<Partial<NoInfer<Input>>>
  /** Each request creates a new record. After a lost response the next `run` asks before it sends another one. */
  creates?: boolean
  /** The query keys that are invalidated. What is on screen of them is refetched before `run` resolves. */
  stale?: readonly QueryKey[] | ((input: Input) => readonly QueryKey[])
  /** Further query keys to invalidate after a lost response, for a change that updates them itself after a success. */
  staleWhenLost?: readonly QueryKey[]
  /**
   * The toast after a success. Left out where the screen itself shows it. Without a message of its own the toast of a
   * row's button names the row.
   */
  done?: ToastText | ((result: Result, input: Input) => ToastText | undefined)
  /** The toast after a failure. `false`, and a function that returns nothing, leave that to the screen. */
  failed?: FailureText<Input>
}

export interface Change<Input, Result> {
  /** Sends it. Resolves once the screen shows what is stored now, and rejects after the toast about the failure. */
  run: (input: Input) => Promise<Result>
  /** Like `run`, for a control that has nothing left to do afterwards but shows that it waits. Never rejects. */
  start: (input: Input) => Promise<void>
  /** Until `run` is settled, here or wherever else the same `key` is used: the control that sends it waits meanwhile. */
  isRunning: boolean
}

/**
 * The one way to change what the server stores:
 *
 *   const remove = useChange({
 *     send: (id: string, { http }) => http.delete(`/v1/orders/${pathSegment(id)}`),
 *     stale: [queryKeys.orders.all],
 *     done: t('toast.deleted'),
 *     failed: t('toast.deleteFailed'),
 *   })
 *
 * When the response is lost with the connection, nobody knows whether the change was made. The toast says so, and `run`
 * rejects only once the stored state is on screen again, so that nothing is sent twice by mistake. The same applies after
 * a conflict with another user: the next try is then based on what is stored now.
 *
 * After a sign-out or a change of workspace `run` rejects with `SessionLeft`, without a toast.
 *
 * A second click with the same input isn't sent: it gets the response of the first. Another input is another change and is
 * sent too, after the first one if both name the same record in `writes`.
 */
export function useChange<Input = void, Result = unknown>(
  options: ChangeOptions<Input, Result>,
): Change<Input, Result> {
  const { send, key, writes, timeout = 60_000, rebase, creates, stale = [], staleWhenLost = [], done, failed } = options
  const clients = useClients('useChange')
  const cache = useQueryClient()
  const ownKey = useId()
  const mutationKey = key ?? [ownKey]
  const isRunning = useIsMutating({ mutationKey, exact: true }) > 0
  const lostCreation = useRef<LostAnswer>(undefined)

  async function refetch(keys: readonly QueryKey[]) {
    await Promise.all(keys.map((queryKey) => cache.invalidateQueries({ queryKey })))
  }

  async function change(input: Input, isOvertaken: boolean, title: string | undefined) {
    const sender = useAuthStore.getState()
    const unlessLeft = () => {
      if (hasLeft(sender, useAuthStore.getState())) throw new SessionLeft()
    }
    const keys = () => (typeof stale === 'function' ? stale(input) : stale)
    const request = async () => {
      const newer = isOvertaken && (await rebase?.(input, clients))
      return send(newer ? { ...input, ...newer } : input, clients)
    }
    let result: Result
    try {
      // An input without keys fails before anything is sent.
      keys()
      result = await (writes ? withTimeout(request(), timeout) : request())
    } catch (failure) {
      unlessLeft()
      if (failure instanceof LostAnswer) {
        if (creates) lostCreation.current = failure
        // Still visible when a slow connection has brought what is stored now.
        toast.warning(translator.t('common:answerLost.title'), translator.t('common:answerLost.message'), {
          duration: 10_000,
        })
        await whenReconnected(() => refetch([...keys(), ...staleWhenLost]))
      } else tellFailure(failed, failure as Error, input)
      if (isConflict(failure)) await refetch(keys())
      throw failure
    }
    await refetch(keys())
    unlessLeft()
    const text = typeof done === 'function' ? done(result, input) : done
    const [heading, message = title] = [text ?? []].flat()
    if (heading) toast.success(heading, message)
    return result
  }

  async function run(input: Input) {
    const title = titleOfPressed()
    if (lostCreation.current && (await askToRepeat('change')) === 'no') throw lostCreation.current
    lostCreation.current = undefined
    const record = typeof writes === 'function' ? writes(input) : writes
    return runInTurn(cache, { mutationKey, record, input }, (isOvertaken) => change(input, isOvertaken, title))
  }
  return {
    run,
    start: (input) =>
      run(input).then(
        () => {},
        () => {},
      ),
    isRunning,
  }
}

/** A request may fail a moment before the socket notices that the server is gone: then the data is refetched once more. */
async function whenReconnected(refetch: () => Promise<void>) {
  do {
    await connectionReturned()
    // The hidden screen is rendered first: only what is on screen is refetched.
    await new Promise((resolve) => setTimeout(resolve, 100))
    await refetch()
  } while (useAuthStore.getState().userId !== '' && !useAuthStore.getState().connected)
}
