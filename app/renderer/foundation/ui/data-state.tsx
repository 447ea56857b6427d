import { CircleAlert, RotateCw } from 'lucide-react'
import { type ReactNode, useLayoutEffect, useState } from 'react'
import { describeError } from '@/foundation/errors/describe-error'
import { useDeferredLoading } from '@/foundation/hooks/use-deferred-loading'
import { useReadWhenShown } from '@/foundation/hooks/use-read-when-shown'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from './alert'
import { Button } from './button'
import { cn } from './cn'
import { followsPageSkeleton } from './skeleton'

/** A query of the cache, or anything that tells as much. */
export interface LoadedData<Data> {
  data: Data | undefined
  error: unknown
  refetch: () => unknown
  fetchStatus?: 'fetching' | 'paused' | 'idle'
  /** The data is what was asked for before; the latest is on its way. */
  isPlaceholderData?: boolean
  isStale?: boolean
}

interface DataStateProps<Data> {
  query: LoadedData<Data>
  skeleton: ReactNode
  isEmpty?: (data: Data) => boolean
  empty?: ReactNode
  /** Says what couldn't be loaded, in place of the common heading over the reason; a function words the reason too. */
  failed?: string | ((reason: string) => string)
  /** Words the reason, for services with failures of their own. */
  describe?: (error: unknown) => string
  /** "Retry" unless given. */
  retryLabel?: string
  children: (data: Data) => ReactNode
}

/**
 * The four states of every list and record: loading (shown after a moment), failed with a retry, empty, shown.
 * Data that is there stays when loading it again fails, under a notice that says so. What got old in a hidden tab is read
 * when that is shown.
 */
export function DataState<Data>(props: DataStateProps<Data>) {
  const { query, skeleton, isEmpty, empty, failed, describe, retryLabel, children } = props
  const { t } = useTexts('common')
  const { data, error, fetchStatus } = query
  useReadWhenShown(query)
  const loading = data === undefined && !error && fetchStatus !== 'idle'
  // The skeleton of a page that was still loading goes on as this one, without a gap.
  const [isExpected, setExpected] = useState(false)
  useLayoutEffect(() => setExpected(followsPageSkeleton()), [])
  const isLate = useDeferredLoading(loading)
  // It gives way as soon as there is something to see.
  const showsLoading = loading && (isExpected || isLate)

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
      words={failed}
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
  words?: string | ((reason: string) => string)
  describe?: (error: unknown) => string
  onRetry: () => void
  retrying?: boolean
  retryLabel?: string
  className?: string
}

/** The failed state by itself, for data that comes by another way than a query. */
export function LoadFailure(props: LoadFailureProps) {
  const { error, words, describe = describeError, onRetry, retrying, retryLabel, className } = props
  const { t } = useTexts('common')
  const reason = describe(error)
  return (
    <Alert variant="destructive" icon={<CircleAlert />} className={className}>
      {typeof words !== 'function' && <AlertTitle>{words ?? t('loadFailed')}</AlertTitle>}
      <AlertDescription>{typeof words === 'function' ? words(reason) : reason}</AlertDescription>
      <Button type="button" variant="outline" size="sm" className="mt-1.5 w-fit" disabled={retrying} onClick={onRetry}>
        <RotateCw className={cn(retrying && 'animate-spin')} />
        {retryLabel ?? t('retry')}
      </Button>
    </Alert>
  )
}
