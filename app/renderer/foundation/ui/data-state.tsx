import { CircleAlert, RotateCw } from 'lucide-react'
import { type ReactNode, useLayoutEffect, useState } from 'react'
import { describeError } from '@/foundation/errors/describe-error'
import { useDeferredLoading } from '@/foundation/hooks/use-deferred-loading'
import { useRefetchWhenShown } from '@/foundation/hooks/use-refetch-when-shown'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from './alert'
import { Button } from './button'
import { cn } from './cn'
import { followsPageSkeleton } from './skeleton'

/** The result of `useQuery`, or an object with the same fields. */
export interface LoadedData<Data> {
  data: Data | undefined
  error: unknown
  refetch: () => unknown
  fetchStatus?: 'fetching' | 'paused' | 'idle'
  /** The data belongs to the previous query, and the new data is loading. */
  isPlaceholderData?: boolean
  isStale?: boolean
}

interface DataStateProps<Data> {
  query: LoadedData<Data>
  skeleton: ReactNode
  isEmpty?: (data: Data) => boolean
  empty?: ReactNode
  /** The title of the error message. A function replaces the whole message: it receives the reason. */
  errorTitle?: string | ((reason: string) => string)
  /** Describes the reason, for services with errors of their own. */
  describe?: (error: unknown) => string
  /** By default "Retry". */
  retryLabel?: string
  children: (data: Data) => ReactNode
}

/**
 * Renders a query as a skeleton while it loads, an error with a retry button, an empty state, or its data:
 *
 *   <DataState query={query} skeleton={<RowListSkeleton />} isEmpty={(orders) => orders.length === 0} empty={…}>
 *     {(orders) => <OrderList orders={orders} />}
 *   </DataState>
 *
 * If a refetch fails, the existing data stays on screen below the error. In a hidden tab, stale data is refetched when
 * the tab is shown again.
 */
export function DataState<Data>(props: DataStateProps<Data>) {
  const { query, skeleton, isEmpty, empty, errorTitle, describe, retryLabel, children } = props
  const { t } = useTexts('common')
  const { data, error, fetchStatus } = query
  useRefetchWhenShown(query)
  const loading = data === undefined && !error && fetchStatus !== 'idle'
  // If the skeleton of the page was just visible, this one replaces it without the usual delay.
  const [skipsDelay, setSkipsDelay] = useState(false)
  useLayoutEffect(() => setSkipsDelay(followsPageSkeleton()), [])
  const isLate = useDeferredLoading(loading)
  // `isLate` alone would keep the skeleton for a minimum time, even if the data has arrived.
  const showsLoading = loading && (skipsDelay || isLate)

  if (showsLoading) {
    return (
      <>
        <span role="status" className="sr-only">
          {t('loading')}
        </span>
        {skeleton}
      </>
    )
  }
  const failure = error ? (
    <LoadFailure
      error={error}
      errorTitle={errorTitle}
      describe={describe}
      retrying={fetchStatus === 'fetching'}
      retryLabel={retryLabel}
      onRetry={() => query.refetch()}
    />
  ) : null
  if (data === undefined) return failure
  return (
    <>
      {failure}
      <div
        className="contents *:transition-opacity data-outdated:*:opacity-60 data-outdated:*:delay-200"
        data-outdated={query.isPlaceholderData || undefined}
      >
        {isEmpty?.(data) ? empty : children(data)}
      </div>
    </>
  )
}

interface LoadFailureProps {
  error: unknown
  errorTitle?: DataStateProps<unknown>['errorTitle']
  describe?: (error: unknown) => string
  onRetry: () => void
  retrying?: boolean
  retryLabel?: string
  className?: string
}

/** The error state of a `DataState`, for data that doesn't come from a query. */
export function LoadFailure(props: LoadFailureProps) {
  const { error, errorTitle, describe = describeError, onRetry, retrying, retryLabel, className } = props
  const { t } = useTexts('common')
  const reason = describe(error)
  return (
    <Alert variant="destructive" icon={<CircleAlert />} className={className}>
      {typeof errorTitle !== 'function' && <AlertTitle>{errorTitle ?? t('loadFailed')}</AlertTitle>}
      <AlertDescription>{typeof errorTitle === 'function' ? errorTitle(reason) : reason}</AlertDescription>
      <Button type="button" variant="outline" size="sm" className="mt-1.5 w-fit" disabled={retrying} onClick={onRetry}>
        <RotateCw className={cn(retrying && 'animate-spin')} />
        {retryLabel ?? t('retry')}
      </Button>
    </Alert>
  )
}
