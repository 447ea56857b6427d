import { type QueryKey, useMutation, useQueryClient } from '@tanstack/react-query'
import { LostAnswer } from '@/foundation/connection/api-error'
import { describeError } from '@/foundation/errors/describe-error'
import { useAuthStore } from '@/foundation/session/auth-store'
import { connectionReturned } from '@/foundation/session/connection-returned'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'

interface ChangeOptions<Input, Result> {
  /** Sends the change and resolves with what the server answers. */
  send: (input: Input) => Promise<Result>
  /** The cache keys that it makes stale; what is on screen of them is read again before `run` resolves. */
  stale?: readonly QueryKey[] | ((input: Input) => readonly QueryKey[])
  /** What a toast says of the success. Left out where the screen itself shows it. */
  done?: string | ((result: Result, input: Input) => string | undefined)
  /** The heading over the reason of a failure; without one the reason stands alone. `false` where the screen tells it. */
  failed?: string | false
}

export interface Change<Input, Result> {
  /** Sends it. Resolves once the screen shows what is stored now, and rejects after the toast that tells why. */
  run: (input: Input) => Promise<Result>
  /** Sends it for a control that has nothing left to do afterwards. */
  start: (input: Input) => void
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
  const { send, stale = [], done, failed } = options
  const cache = useQueryClient()

  async function readAgain(input: Input) {
    const keys = typeof stale === 'function' ? stale(input) : stale
    await Promise.all(keys.map((queryKey) => cache.invalidateQueries({ queryKey })))
  }

  async function fail(input: Input, failure: unknown) {
    if (failure instanceof LostAnswer) {
      toast.warning(translator.t('common:answerLost.title'), translator.t('common:answerLost.message'))
      await readWhenBack(() => readAgain(input))
    } else if (failed) toast.error(failed, failure)
    else if (failed !== false) toast.error(describeError(failure))
  }

  const { mutateAsync, isPending } = useMutation({
    mutationFn: async (input: Input) => {
      const result = await send(input).catch(async (failure: unknown) => {
        await fail(input, failure)
        throw failure
      })
      await readAgain(input)
      const text = typeof done === 'function' ? done(result, input) : done
      if (text) toast.success(text)
      return result
    },
  })

  const change: Change<Input, Result> = {
    run: mutateAsync,
    start: (input) => void mutateAsync(input).catch(() => {}),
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
