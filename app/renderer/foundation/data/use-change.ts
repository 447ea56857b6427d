import { type QueryKey, useMutation, useQueryClient } from '@tanstack/react-query'
import { LostAnswer } from '@/foundation/connection/api-error'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import { useAuthStore } from '@/foundation/session/auth-store'
import { connectionReturned } from '@/foundation/session/connection-returned'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'

/** The heading of a toast, or its heading and message. */
type ToastText = string | [title: string, message: string]

interface ChangeOptions<Input, Result> {
  /** Sends the change and resolves with what the server answers. */
  send: (input: Input) => Promise<Result>
  /** The cache keys that it makes stale; what is on screen of them is read again before `run` resolves. */
  stale?: readonly QueryKey[] | ((input: Input) => readonly QueryKey[])
  /**
   * Shows the change in the cache before the server has it, for switches and the like. Returns what takes it back after
   * a failure.
   */
  ahead?: (input: Input) => (() => void) | Promise<() => void>
  /** What a toast says of the success. Left out where the screen itself shows it. */
  done?: ToastText | ((result: Result, input: Input) => ToastText | undefined)
  /**
   * The heading over the reason of a failure; without one the reason stands alone. A function words the whole toast.
   * `false`, and a function that gives nothing, leave the failure to the screen.
   */
  failed?: string | false | ((failure: Error, input: Input) => ToastText | undefined)
}

export interface Change<Input, Result> {
  /** Sends it. Resolves once the screen shows what is stored now, and rejects after the toast that tells why. */
  run: (input: Input) => Promise<Result>
  /** Sends it for a control that has nothing left to do afterwards, but shows that it waits. Never rejects. */
  start: (input: Input) => Promise<void>
  /** Until `run` is settled: the control that sends it waits meanwhile. */
  isRunning: boolean
}

/**
 * The one way to change what the server holds:
 *
 *   const remove = useChange({
 *     send: (id: string) => http.delete(`/v1/orders/${pathSegment(id)}`),
 *     stale: [queryKeys.orders.all],
 *     done: t('toast.deleted'),
 *     failed: t('toast.deleteFailed'),
 *   })
 *
 * When the answer is lost with the connection, nobody knows whether the change was made. The toast says so, and `run`
 * rejects only once the stored state is on screen again, so that nothing is sent twice by mistake.
 */
export function useChange<Input = void, Result = unknown>(options: ChangeOptions<Input, Result>) {
  const { send, stale = [], ahead, done, failed } = options
  const cache = useQueryClient()

  async function readAgain(input: Input) {
    const keys = typeof stale === 'function' ? stale(input) : stale
    await Promise.all(keys.map((queryKey) => cache.invalidateQueries({ queryKey })))
  }

  async function fail(input: Input, failure: unknown) {
    if (failure instanceof LostAnswer) {
      toast.warning(translator.t('common:answerLost.title'), translator.t('common:answerLost.message'))
      await readWhenBack(() => readAgain(input))
    } else if (typeof failed === 'function') {
      const text = failed(failure as Error, input)
      if (text) toast.error(...([text].flat() as [string]))
    } else if (failed) toast.error(failed, getErrorMessage(failure))
    else if (failed !== false) toast.error(getErrorMessage(failure))
  }

  const { mutateAsync, isPending } = useMutation({
    // What was sent may hold secrets: nothing of it stays once its screen is gone.
    gcTime: 0,
    mutationFn: async (input: Input) => {
      const takeBack = await ahead?.(input)
      const result = await send(input).catch(async (failure: unknown) => {
        takeBack?.()
        await fail(input, failure)
        // What was shown ahead may rest on a state that has changed since.
        if (takeBack) await readAgain(input)
        throw failure
      })
      await readAgain(input)
      const text = typeof done === 'function' ? done(result, input) : done
      if (text) toast.success(...([text].flat() as [string]))
      return result
    },
  })

  const change: Change<Input, Result> = {
    run: mutateAsync,
    start: (input) =>
      mutateAsync(input).then(
        () => {},
        () => {},
      ),
    isRunning: isPending,
  }
  return change
}

/** A request may fail a moment before the socket notices that the server is gone: then it is read once more. */
async function readWhenBack(read: () => Promise<void>) {
  do {
    await connectionReturned()
    // The hidden screen comes back first; only what is on screen is read.
    await new Promise((resolve) => setTimeout(resolve, 100))
    await read()
  } while (useAuthStore.getState().userId !== '' && !useAuthStore.getState().connected)
}
