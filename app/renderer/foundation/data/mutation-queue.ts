import { hashKey, type Mutation, type QueryClient, type QueryKey } from '@tanstack/react-query'
import { ERROR_CODES, LostResponseError, SessionChangedError } from '@/foundation/connection/api-error'
import { serverTime } from '@/foundation/connection/server-clock'
import { waitForReconnect } from '@/foundation/connection/wait-for-reconnect'
import { guardUntilSettled } from '@/foundation/leaving/leave-guards'
import { hasSessionChanged, useAuthStore } from '@/foundation/session/auth-store'
import { isEqual } from './is-equal'

interface QueuedMutation<Input> {
  mutationKey: QueryKey
  /** The record that is changed. Mutations of the same record run one after another. */
  record: QueryKey | undefined
  input: Input
}

/**
 * Runs a mutation without `useMutation`, which can't choose the scope by the input. A second click with the same input
 * as the latest one gets the result of the running mutation.
 *
 * `change` has to await `ready()` before it sends anything. That returns whether an earlier mutation has changed the
 * record since the click.
 */
export function runSerially<Input, Result>(
  cache: QueryClient,
  { mutationKey, record, input }: QueuedMutation<Input>,
  change: (ready: () => Promise<boolean>) => Promise<Result>,
): Promise<Result> {
  const mutations = cache.getMutationCache()
  // Only the latest one: after clicks on "on", "off" and "on" again, the last "on" must be sent.
  const latest = mutations.findAll({ mutationKey, exact: true }).at(-1)
  if (latest?.state.status === 'pending' && isEqual(latest.state.variables, input))
    return resultOf(latest) as Promise<Result>

  const scope = record && { id: hashKey(record) }
  const isEarlier = ({ options }: Mutation) => options.scope?.id === scope?.id
  const earlier = scope ? mutations.findAll({ status: 'pending', predicate: isEarlier }) : []
  // A queued mutation would be lost if the user left the page.
  void guardUntilSettled(Promise.allSettled(earlier.map(resultOf)))
  const since = serverTime()
  const session = useAuthStore.getState()

  async function ready() {
    const wasReconnecting = !session.connected && !session.isOffline
    // Throws if a disconnection has delayed the mutation for so long that the user no longer expects it.
    if (scope && (wasReconnecting || useAuthStore.getState().boundTenant !== session.boundTenant))
      await waitForReconnect(useAuthStore, { isMutation: true, since })
    return earlier.some(mayHaveChanged)
  }
  async function mutationFn() {
    if (hasSessionChanged(session, useAuthStore.getState())) throw new SessionChangedError()
    return change(ready)
  }
  return mutations
    .build<Result, Error, Input, unknown>(cache, {
      mutationKey,
      scope,
      mutationFn,
      // The clients wait for the connection themselves.
      networkMode: 'always',
      // In milliseconds. Short, because the input may contain a password.
      gcTime: 10_000,
    })
    .execute(input)
}

/** Despite its name, `continue` doesn't start a queued mutation: it returns the promise of its result. */
const resultOf = (mutation: Mutation) => mutation.continue()

const mayHaveChanged = ({ state }: Mutation) => state.status === 'success' || state.error instanceof LostResponseError

/** Rejects with `LostResponseError` after `timeout` milliseconds, because a dead connection isn't always closed. */
export function withTimeout<Result>(response: Promise<Result>, timeout: number): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    const failure = new LostResponseError(ERROR_CODES.AGENT_TIMEOUT, `No response within ${timeout} ms`)
    timer = setTimeout(() => reject(failure), timeout)
  })
  return Promise.race([response, late]).finally(() => clearTimeout(timer))
}
