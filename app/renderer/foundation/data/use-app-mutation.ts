import { type QueryKey, useIsMutating, useQueryClient } from '@tanstack/react-query'
import { useId, useRef } from 'react'
import { isConflict, LostResponseError, SessionChangedError } from '@/foundation/connection/api-error'
import { type Clients, useClients } from '@/foundation/connection/clients'
import { hasSessionChanged, useAuthStore } from '@/foundation/session/auth-store'
import { toast } from '@/foundation/session/toast-store'
import { whenConnected } from '@/foundation/session/when-connected'
import { translator } from '@/foundation/texts/translator'
import { titleOfClickedRow } from '@/foundation/ui/described-by'
import { confirmRetry } from './confirm-retry'
import { type ErrorToastText, showErrorToast, type ToastText } from './error-toast'
import { runSerially, withTimeout } from './mutation-queue'

export interface AppMutationOptions<Input, Result> {
  /** Sends the request through one of the clients. */
  mutationFn: (input: Input, clients: Clients) => Promise<Result>
  /**
   * Shares `isPending` between components, for example if the user leaves the screen and returns while the mutation
   * runs. With a record's id in it, as in `['summarize', conversationId]`, the state is about that record only.
   */
  mutationKey?: QueryKey
  /**
   * The record that is changed, as in `['channel', id]`. Mutations of the same record run one after another. So all of
   * them must name it: the form, the switch and the deletion.
   */
  writes?: QueryKey | ((input: Input) => QueryKey)
  /**
   * In milliseconds, for mutations with `writes`, because later ones wait for the response. After that time the
   * response counts as lost.
   */
  timeout?: number
  /**
   * Loads the part of the input that depends on the stored record, such as its revision. It is called if an earlier
   * mutation of the same user has changed the record since the click. A change by another user is a conflict.
   */
  rebase?: (input: Input, clients: Clients) => Promise<Partial<NoInfer<Input>>>
  /** Each request creates a new record. After a lost response, the user is asked before the next one is sent. */
  creates?: boolean
  /** The query keys to invalidate. Active queries are refetched before `mutateAsync` resolves. */
  invalidates?: readonly QueryKey[] | ((input: Input) => readonly QueryKey[])
  /**
   * Further query keys to invalidate after a lost response, for mutations that update those queries themselves on
   * success.
   */
  invalidatesWhenLost?: readonly QueryKey[]
  /**
   * The toast after a success. Leave it out if the screen shows the result by itself. If it has no message and a button
   * in a row was clicked, the message is the name of the row.
   */
  successToast?: ToastText | ((result: Result, input: Input) => ToastText | undefined)
  /** The toast after an error. With `false`, or a function that returns nothing, the screen has to show the error. */
  errorToast?: ErrorToastText<Input>
}

export interface AppMutation<Input, Result> {
  /** Sends the request. Resolves once the screen shows the stored data. Rejects after the error toast was shown. */
  mutateAsync: (input: Input) => Promise<Result>
  /** Like `mutateAsync`, but never rejects. Use it in event handlers that have nothing else to do afterwards. */
  mutate: (input: Input) => Promise<void>
  /** True until `mutateAsync` is settled, also in other components with the same `mutationKey`. */
  isPending: boolean
}

/**
 * Changes data on the server. All mutations of the dashboard use it:
 *
 *   const remove = useAppMutation({
 *     mutationFn: (id: string, { http }) => http.delete(`/v1/orders/${pathSegment(id)}`),
 *     writes: (id) => ['order', id],
 *     invalidates: [queryKeys.orders.all],
 *     successToast: t('toast.deleted'),
 *     errorToast: t('toast.deleteFailed'),
 *   })
 *
 * If the connection is lost before the response arrives, the change may have been made. A toast says so, and
 * `mutateAsync` rejects only after the data was refetched, so that users see the result before they try again. After a
 * conflict with another user the data is refetched too, and the next attempt uses the new version.
 *
 * After a sign-out or a change of workspace, `mutateAsync` rejects with `SessionChangedError` and no toast is shown.
 *
 * A second click with the same input isn't sent again: it gets the response of the first. With another input it is
 * sent, after the first one if both name the same record in `writes`.
 */
export function useAppMutation<Input = void, Result = unknown>(
  options: AppMutationOptions<Input, Result>,
): AppMutation<Input, Result> {
  const {
    mutationFn,
    writes,
    timeout = 60_000,
    rebase,
    creates,
    invalidates = [],
    invalidatesWhenLost = [],
    successToast,
    errorToast,
  } = options
  const clients = useClients('useAppMutation')
  const cache = useQueryClient()
  const ownKey = useId()
  const mutationKey = options.mutationKey ?? [ownKey]
  const isPending = useIsMutating({ mutationKey, exact: true }) > 0
  const lostCreation = useRef<LostResponseError>(undefined)

  async function refetch(keys: readonly QueryKey[]) {
    await Promise.all(keys.map((queryKey) => cache.invalidateQueries({ queryKey })))
  }

  async function change(input: Input, ready: () => Promise<boolean>, title: string | undefined) {
    const sender = useAuthStore.getState()
    const throwIfSessionChanged = () => {
      if (hasSessionChanged(sender, useAuthStore.getState())) throw new SessionChangedError()
    }
    const keys = () => (typeof invalidates === 'function' ? invalidates(input) : invalidates)
    const request = async () => {
      const newer = (await ready()) && (await rebase?.(input, clients))
      return mutationFn(newer ? { ...input, ...newer } : input, clients)
    }
    let result: Result
    try {
      // If `invalidates` throws for this input, it must do so before anything is sent.
      keys()
      result = await (writes ? withTimeout(request(), timeout) : request())
    } catch (failure) {
      throwIfSessionChanged()
      if (failure instanceof LostResponseError) {
        if (creates) lostCreation.current = failure
        // Still visible when the refetch on a slow connection is finished.
        toast.warning(translator.t('common:responseLost.title'), translator.t('common:responseLost.message'), {
          duration: 10_000,
        })
        await whenReconnected(() => refetch([...keys(), ...invalidatesWhenLost]))
      } else showErrorToast(errorToast, failure as Error, input)
      if (isConflict(failure)) await refetch(keys())
      throw failure
    }
    await refetch(keys())
    throwIfSessionChanged()
    const text = typeof successToast === 'function' ? successToast(result, input) : successToast
    const [heading, message = title] = [text ?? []].flat()
    if (heading) toast.success(heading, message)
    return result
  }

  async function mutateAsync(input: Input) {
    const title = titleOfClickedRow()
    if (lostCreation.current && !(await confirmRetry('change'))) throw lostCreation.current
    lostCreation.current = undefined
    const record = typeof writes === 'function' ? writes(input) : writes
    return runSerially(cache, { mutationKey, record, input }, (ready) => change(input, ready, title))
  }
  return {
    mutateAsync,
    mutate: (input) =>
      mutateAsync(input).then(
        () => {},
        () => {},
      ),
    isPending,
  }
}

/**
 * Refetches after the reconnect. A request may fail shortly before the socket notices that the server is gone: then the
 * first refetch fails too, and is repeated after the actual reconnect.
 */
async function whenReconnected(refetch: () => Promise<void>) {
  do {
    await whenConnected()
    // Only mounted queries are refetched, so the screen, which was hidden, has to be rendered first.
    await new Promise((resolve) => setTimeout(resolve, 100))
    await refetch()
  } while (useAuthStore.getState().userId !== '' && !useAuthStore.getState().connected)
}
