import { CircleAlert, Inbox, RotateCw } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { DataState, type LoadedData } from '@/foundation/ui/data-state'
import { Spinner } from '@/foundation/ui/spinner'
import { TONE_BADGE_CLASSES } from '@/foundation/ui/tone'
import { getKnowledgeErrorText } from './knowledge-errors'

interface KnowledgeDataProps<Data> {
  query: LoadedData<Data>
  /** Defaults to "Loading knowledge...", and `errorTitle` to "Knowledge could not be loaded". */
  loadingLabel?: string
  errorTitle?: string
  isEmpty?: (data: Data) => boolean
  empty?: ReactNode
  children: (data: Data) => ReactNode
}

/** A `DataState` with the texts of the knowledge base. */
export function KnowledgeData<Data>({ query, loadingLabel, errorTitle, ...states }: KnowledgeDataProps<Data>) {
  const { t } = useTexts('knowledge')
  return (
    <DataState
      query={query}
      skeleton={<KnowledgeLoadingState label={loadingLabel ?? t('states.loading')} />}
      errorTitle={errorTitle ?? t('states.error')}
      describe={getKnowledgeErrorText}
      {...states}
    />
  )
}

const BOX =
  'flex min-h-40 flex-col items-center justify-center gap-2 rounded-lg border border-dashed border-border p-6 text-center'

function KnowledgeLoadingState({ label }: { label: string }) {
  return (
    <div role="status" className={cn(BOX, 'text-muted-foreground text-sm')}>
      <Spinner />
      {label}
    </div>
  )
}

interface KnowledgeEmptyStateProps {
  title: string
  description: string
  /** The same as in `EmptyState`. */
  onClear?: false | (() => void)
}

export function KnowledgeEmptyState({ title, description, onClear }: KnowledgeEmptyStateProps) {
  const { t } = useTexts('common')
  return (
    <div className={BOX}>
      <span className={cn('flex size-10 items-center justify-center rounded-lg border', TONE_BADGE_CLASSES.neutral)}>
        <Inbox aria-hidden className="size-5" />
      </span>
      <h3 className="font-medium">{title}</h3>
      <p className="max-w-md text-balance text-muted-foreground text-sm">{description}</p>
      {onClear && (
        <Button type="button" variant="outline" className="mt-2" onClick={onClear}>
          {t('clearFilters')}
        </Button>
      )}
    </div>
  )
}

interface KnowledgeErrorAlertProps {
  title: string
  error: unknown
  onRetry: () => void
  /** For a button that doesn't retry, but closes the alert, for example. */
  retryLabel?: string
}

export function KnowledgeErrorAlert({ title, error, onRetry, retryLabel }: KnowledgeErrorAlertProps) {
  const { t } = useTexts('knowledge')
  return (
    <Alert tone="danger" icon={<CircleAlert />}>
      <AlertTitle>{title}</AlertTitle>
      <AlertDescription>{getKnowledgeErrorText(error)}</AlertDescription>
      <Button type="button" variant="outline" size="sm" className="mt-1.5 w-fit" onClick={onRetry}>
        {!retryLabel && <RotateCw />}
        {retryLabel ?? t('actions.retry')}
      </Button>
    </Alert>
  )
}
