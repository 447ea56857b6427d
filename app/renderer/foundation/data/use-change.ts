import { hashKey, type QueryKey, useQueryClient } from '@tanstack/react-query'
import { useId, useRef } from 'react'
import { isConflict, LostAnswer, SessionLeft } from '@/foundation/connection/api-error'
import { type Clients, useClients } from '@/foundation/connection/clients'
import { hasLeft, useAuthStore } from '@/foundation/session/auth-store'
import { connectionReturned } from '@/foundation/session/connection-returned'
import { toast } from '@/foundation/session/toast-store'
import { translator } from '@/foundation/texts/translator'
import { titleOfPressed } from '@/foundation/ui/described-by'
import { askToRepeat, type Lookup } from './repetition'
import { inTurn, runOnce, useIsRunning } from './running-changes'
import { type FailureText, type ToastText, tellFailure } from './tell-failure'

export interface ChangeOptions<Input, Result> {
  /** Sends the change by one of the clients and resolves with what the server answers. */
  send: (input: Input, clients: Clients) => Promise<Result>
  /**
   * Names the change where a person can meet it again while it runs: in another tab or panel, or after a look at
   * something else. With the record in it, as `['summarize', conversationId]`, `isRunning` is about that record alone.
   */
  key?: QueryKey
  /**
   * Names the record that it changes, as `['channel', id]`; `['channel']` are all of them. Changes of one record go out one
   * after another, wherever they were started: all that change it name it, from the form to the switch and the deletion.
   */
  writes?: QueryKey | ((input: Input) => QueryKey)
  /** In place of `writes`, for what only uses the record as it is stored: it follows its changes, and none waits for it. */
  uses?: QueryKey | ((input: Input) => QueryKey)
  /**
   * For an input that rests on the record as it was at the press, such as on its revision: gives that part of it as it is
   * stored now. Asked for only when an earlier change of the same person has come between; a colleague's is a conflict.
   */
  rebase?: (input: Input, clients: Clients) => Promise<Partial<NoInfer<Input>>>
  /**
   * Each time it is sent it makes something new. After a lost answer that may be there, so the next `run` asks before it
   * makes another one: by itself, or with a component that shows where to look.
   */
  creates?: true | Lookup<Result>
  /** The cache keys that it makes stale; what is on screen of them is read again before `run` resolves. */
  stale?: readonly QueryKey[] | ((input: Input) => readonly QueryKey[])
  /** What a lost answer makes stale besides: for a change that sees to it by itself after a success. */
  staleWhenLost?: readonly QueryKey[]
  /**
   * Shows the change in the cache before the server has it, for switches and the like. Returns what takes it back after
   * a failure. Called again when what was read while it waited for its turn has covered it.
   */
  ahead?: (input: Input) => (() => void) | Promise<() => void>
  /**
   * What a toast says of the success. Left out where the screen itself shows it. Without a message of its own the toast
   * of a row's button names the row.
   */
  done?: ToastText | ((result: Result, input: Input) => ToastText | undefined)
  /** What a toast says of a failure. `false`, and a function that gives nothing, leave that to the screen. */
  failed?: FailureText<Input>
}

export interface Change<Input, Result> {
  /** Sends it. Resolves once the screen shows what is stored now, and rejects after the toast that tells why. */
  run: (input: Input) => Promise<Result>
  /** Sends it for a control that has nothing left to do afterwards, but shows that it waits. Never rejects. */
  start: (input: Input) => Promise<void>
  /** Until `run` is settled, here or wherever else it has the same `key`: the control that sends it waits meanwhile. */
  isRunning: boolean
}

/**
 * The one way to change what the server holds:
 *
 *   const remove = useChange({
 *     send: (id: string, { http }) => http.delete(`/v1/orders/${pathSegment(id)}`),
 *     stale: [queryKeys.orders.all],
 *     done: t('toast.deleted'),
 *     failed: t('toast.deleteFailed'),
 *   })
 *
 * When the answer is lost with the connection, nobody knows whether the change was made. The toast says so, and `run`
 * rejects only once the stored state is on screen again, so that nothing is sent twice by mistake. So it does after a
 * conflict, when somebody else was quicker: the next try then rests on what is stored now.
 *
 * Whoever signs out or goes to another workspace meanwhile hears nothing of it there: `run` rejects with `SessionLeft`.
 *
 * A second press with the same input isn't sent: it gets the answer of the first. Another input is another change and
 * goes out too, after the first where both name the record that they change (`writes`).
 */
export function useChange<Input = void, Result = unknown>(
  options: ChangeOptions<Input, Result>,
): Change<Input, Result> {
  const { send, key, writes, uses, rebase, creates, stale = [], staleWhenLost = [], ahead, done, failed } = options
  const clients = useClients('useChange')
  const cache = useQueryClient()
  const ownName = useId()
  const name = key ? hashKey(key) : ownName

  const lostCreation = useRef<LostAnswer>(undefined)

  async function readAgain(keys: readonly QueryKey[]) {
    await Promise.all(keys.map((queryKey) => cache.invalidateQueries({ queryKey })))
  }

  async function change(
    input: Input,
    whose: string | undefined,
    comes: (show: () => Promise<void>) => Promise<boolean>,
  ) {
    const sender = useAuthStore.getState()
    const isLeft = () => hasLeft(sender, useAuthStore.getState())
    const unlessLeft = () => {
      if (isLeft()) throw new SessionLeft()
    }
    const keys = () => (typeof stale === 'function' ? stale(input) : stale)
    let takeBack: (() => void) | undefined
    const show = async () => {
      if (!isLeft()) takeBack = await ahead?.(input)
    }
    let result: Result
    try {
      // One that can't be made is found out before anything is sent.
      keys()
      await show()
      const isOvertaken = await comes(show)
      unlessLeft()
      const newer = isOvertaken && (await rebase?.(input, clients))
      result = await send(newer ? { ...input, ...newer } : input, clients)
    } catch (failure) {
      // What was shown ahead went with the session, too.
      unlessLeft()
      takeBack?.()
      if (failure instanceof LostAnswer) {
        if (creates) lostCreation.current = failure
        // Still there when a slow line has brought what is stored now.
        toast.warning(translator.t('common:answerLost.title'), translator.t('common:answerLost.message'), {
          duration: 10_000,
        })
        await readWhenBack(() => readAgain([...keys(), ...staleWhenLost]))
      } else tellFailure(failed, failure as Error, input)
      // What was shown ahead may rest on a state that has changed since, too.
      if (takeBack || isConflict(failure)) await readAgain(keys())
      throw failure
    }
    await readAgain(keys())
    unlessLeft()
    const text = typeof done === 'function' ? done(result, input) : done
    const [title, message = whose] = [text ?? []].flat()
    if (title) toast.success(title, message)
    return result
  }

  const changeInTurn = (input: Input, whose?: string) => {
    const record = writes ?? uses
    return inTurn(typeof record === 'function' ? record(input) : record, !writes, (comes) =>
      change(input, whose, comes),
    )
  }

  async function changeUnlessThere(input: Input, whose?: string) {
    if (!lostCreation.current) return changeInTurn(input, whose)
    const answer = await askToRepeat('change', creates === true ? undefined : creates)
    if (answer === 'no') throw lostCreation.current
    // Whoever stays with the form all the same is asked again: what was found is still there.
    if (answer !== 'again') return answer.found
    lostCreation.current = undefined
    return changeInTurn(input)
  }

  const run = (input: Input) => {
    const whose = titleOfPressed()
    return runOnce(name, input, () => changeUnlessThere(input, whose))
  }
  return {
    run,
    start: (input) =>
      run(input).then(
        () => {},
        () => {},
      ),
    isRunning: useIsRunning(name),
  }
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
