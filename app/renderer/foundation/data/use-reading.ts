import { useRef, useState } from 'react'
import { type Clients, useClients } from '@/foundation/connection/clients'
import { isEqual } from './is-equal'
import { type FailureText, tellFailure } from './tell-failure'

interface ReadingOptions<Input, Data> {
  read: (input: Input, clients: Clients) => Promise<Data>
  /** What a toast says of a failure. `false` where the screen shows `error`, as `DataState` does. */
  failed?: FailureText<Input>
}

interface Outcome<Input, Data> {
  isRunning: boolean
  /** What the latest press asked for. */
  asked?: { for: Input }
  data?: Data
  error?: Error
  /** What was found before, until the latest answer is there. */
  former?: Data
}

/**
 * What a press asks the server for and nothing is changed by: a search, a test, a preview, a download.
 *
 *   const search = useReading({ read: (text: string, { http }) => http.post<Hit[]>('/v1/search', { text }) })
 *   <Button waits={search.isRunning} onClick={() => search.start(text)}>
 *   <DataState query={search.query} …>
 *
 * Only the latest press counts: what an older one still brings, an answer or a failure, is dropped.
 */
export function useReading<Input = void, Data = unknown>({ read, failed }: ReadingOptions<Input, Data>) {
  const clients = useClients('useReading')
  const [outcome, setOutcome] = useState<Outcome<Input, Data>>({ isRunning: false })
  const latest = useRef<{ input: Input; answer: Promise<Data | undefined> }>(undefined)
  const { isRunning, asked, data, error, former } = outcome

  /** Never rejects: gives nothing after a failure, or when a later press took its place. */
  function start(input: Input): Promise<Data | undefined> {
    if (latest.current && isEqual(latest.current.input, input)) return latest.current.answer

    function settle(result: { data: Data } | { error: Error }) {
      if (latest.current !== press) return undefined
      latest.current = undefined
      setOutcome({ asked: { for: input }, isRunning: false, ...result })
      if ('data' in result) return result.data
      tellFailure(failed, result.error, input)
    }
    const answer = Promise.resolve()
      .then(() => read(input, clients))
      .then(
        (found) => settle({ data: found }),
        (failure: Error) => settle({ error: failure }),
      )
    const press = { input, answer }
    latest.current = press
    setOutcome((before) => ({ asked: { for: input }, isRunning: true, former: before.data ?? before.former }))
    return answer
  }

  return {
    start,
    /** The control waits meanwhile. */
    isRunning,
    /** What the latest press asked for; nothing before the first. */
    asked,
    data,
    error,
    /** Forgets what was found, and what is still on its way. */
    clear() {
      latest.current = undefined
      setOutcome({ isRunning: false })
    },
    /** For `DataState`, which shows what was found before until the answer is there. */
    query: {
      data: isRunning ? former : data,
      error,
      isPlaceholderData: isRunning,
      fetchStatus: isRunning ? ('fetching' as const) : ('idle' as const),
      refetch: () => asked && start(asked.for),
    },
  }
}
