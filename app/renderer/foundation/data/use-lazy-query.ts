import { useRef, useState } from 'react'
import { type Clients, useClients } from '@/foundation/connection/clients'
import { type ErrorToastText, showErrorToast } from './error-toast'
import { isEqual } from './is-equal'

interface LazyQueryOptions<Input, Data> {
  queryFn: (input: Input, clients: Clients) => Promise<Data>
  /** The toast after an error. Use `false` if the screen shows `error` itself, as `DataState` does. */
  errorToast?: ErrorToastText<Input>
}

interface Outcome<Input, Data> {
  isFetching: boolean
  /** The input of the latest request. */
  request?: { for: Input }
  data?: Data
  error?: Error
  /** The previous data, until the latest response arrives. */
  previous?: Data
}

/**
 * Sends a request that changes nothing, when the user clicks: a search, a test, a preview or a download. Use `useQuery`
 * for data that a screen loads by itself, and `useAppMutation` for changes.
 *
 *   const search = useLazyQuery({ queryFn: (text: string, { http }) => http.post<Hit[]>('/v1/search', { text }) })
 *   <Button loading={search.isFetching} onClick={() => search.fetch(text)}>
 *   <DataState query={search.query} …>
 *
 * Only the latest request counts. Responses and errors of earlier ones are ignored.
 */
export function useLazyQuery<Input = void, Data = unknown>({ queryFn, errorToast }: LazyQueryOptions<Input, Data>) {
  const clients = useClients('useLazyQuery')
  const [outcome, setOutcome] = useState<Outcome<Input, Data>>({ isFetching: false })
  const latest = useRef<{ input: Input; promise: Promise<Data | undefined> }>(undefined)
  const { isFetching, request, data, error, previous } = outcome

  /** Never rejects. Resolves with `undefined` after an error, or if a later request has replaced this one. */
  function fetch(input: Input): Promise<Data | undefined> {
    if (latest.current && isEqual(latest.current.input, input)) return latest.current.promise

    function settle(result: { data: Data } | { error: Error }) {
      if (latest.current !== call) return undefined
      latest.current = undefined
      setOutcome({ request: { for: input }, isFetching: false, ...result })
      if ('data' in result) return result.data
      showErrorToast(errorToast, result.error, input)
    }
    const promise = Promise.resolve()
      .then(() => queryFn(input, clients))
      .then(
        (result) => settle({ data: result }),
        (failure: Error) => settle({ error: failure }),
      )
    const call = { input, promise }
    latest.current = call
    setOutcome((before) => ({ request: { for: input }, isFetching: true, previous: before.data ?? before.previous }))
    return promise
  }

  return {
    fetch,
    isFetching,
    /** The input of the latest request. Undefined before the first. */
    request,
    data,
    error,
    /** Clears the data and ignores a request that is still running. */
    reset() {
      latest.current = undefined
      setOutcome({ isFetching: false })
    },
    /** Pass it to `DataState`, which shows the previous data until the response arrives. */
    query: {
      data: isFetching ? previous : data,
      error,
      isPlaceholderData: isFetching,
      fetchStatus: isFetching ? ('fetching' as const) : ('idle' as const),
      refetch: () => request && fetch(request.for),
    },
  }
}
