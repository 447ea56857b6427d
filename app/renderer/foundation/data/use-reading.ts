import { useRef, useState } from 'react'
import { type Clients, useClients } from '@/foundation/connection/clients'
import { isEqual } from './is-equal'
import { type FailureText, tellFailure } from './tell-failure'

interface ReadingOptions<Input, Data> {
  read: (input: Input, clients: Clients) => Promise<Data>
  /** The toast after an error. Use `false` if the screen shows `error` itself, as `DataState` does. */
  failed?: FailureText<Input>
}

interface Outcome<Input, Data> {
  isRunning: boolean
  /** The input of the latest request. */
  asked?: { for: Input }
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
export function useReading<Input = void, Data = unknown>({ read, failed }: ReadingOptions<Input, Data>) {
  const clients = useClients('useReading')
  const [outcome, setOutcome] = useState<Outcome<Input, Data>>({ isRunning: false })
  const latest = useRef<{ input: Input; promise: Promise<Data | undefined> }>(undefined)
  const { isRunning, asked, data, error, previous } = outcome

  /** Never rejects. Resolves with `undefined` after an error, or if a later request has replaced this one. */
  function start(input: Input): Promise<Data | undefined> {
    if (latest.current && isEqual(latest.current.input, input)) return latest.current.promise

    function settle(result: { data: Data } | { error: Error }) {
      if (latest.current !== call) return undefined
      latest.current = undefined
      setOutcome({ asked: { for: input }, isRunning: false, ...result })
      if ('data' in result) return result.data
      tellFailure(failed, result.error, input)
    }
    const promise = Promise.resolve()
      .then(() => read(input, clients))
      .then(
        (result) => settle({ data: result }),
        (failure: Error) => settle({ error: failure }),
      )
    const call = { input, promise }
    latest.current = call
    setOutcome((before) => ({ asked: { for: input }, isRunning: true, previous: before.data ?? before.previous }))
    return promise
  }

  return {
    start,
    isRunning,
    /** The input of the latest request. Undefined before the first. */
    asked,
    data,
    error,
    /** Clears the data and ignores a request that is still running. */
    clear() {
      latest.current = undefined
      setOutcome({ isRunning: false })
    },
    /** Pass it to `DataState`, which shows the previous data until the response arrives. */
    query: {
      data: isRunning ? previous : data,
      error,
      isPlaceholderData: isRunning,
      fetchStatus: isRunning ? ('fetching' as const) : ('idle' as const),
      refetch: () => asked && start(asked.for),
    },
  }
}
