import { CircleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import type { OperationProgress } from '@/foundation/connection/operation-progress'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { cn } from '@/foundation/ui/cn'
import { ProgressStepList } from '@/foundation/ui/progress-step-list'

interface OperationViewProps {
  operation: OperationProgress<unknown> & { isCutShort: boolean; cancel: () => void }
  headings: { running: string; complete: string; error: string }
  /** Shown beside "Cancel" while the operation is running. */
  runningNote?: string
  /** The result, shown after a success. */
  children?: ReactNode
  /** Buttons that are shown after the operation has ended. */
  actions?: ReactNode
}

/** Shows a streamed operation from start to end: its progress, its result or error, and what the user can do. */
export function OperationView({ operation, headings, runningNote, children, actions }: OperationViewProps) {
  const { t } = useTexts('common')
  const { status, steps, elapsed, error, isCutShort, cancel } = operation
  if (status === 'idle') return null
  return (
    <section className="flex flex-col gap-4 rounded-lg border border-border bg-surface p-4">
      <h3
        role="status"
        className={cn(
          'font-semibold text-base',
          isCutShort && 'text-warning',
          status === 'complete' && 'text-success',
          status === 'error' && 'text-danger',
        )}
      >
        {isCutShort ? t('mayBeRunning.title') : headings[status]}
      </h3>
      <ProgressStepList steps={steps} elapsed={elapsed} />
      {status === 'error' && error && (
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertDescription>{error.detail}</AlertDescription>
        </Alert>
      )}
      {isCutShort && (
        <Alert tone="warning" icon={<CircleAlert />}>
          <AlertDescription>{t('mayBeRunning.description')}</AlertDescription>
        </Alert>
      )}
      {status === 'complete' && children}
      <div className="flex flex-wrap items-center justify-end gap-2">
        {status === 'running' && !isCutShort ? (
          <>
            {runningNote && <p className="mr-auto text-sm text-warning">{runningNote}</p>}
            <Button type="button" variant="outline" onClick={cancel}>
              {t('cancel')}
            </Button>
          </>
        ) : (
          actions
        )}
      </div>
    </section>
  )
}

/** A list of labels with their values. */
export function OperationFacts({ title, rows }: { title?: string; rows: [label: ReactNode, value: ReactNode][] }) {
  if (rows.length === 0) return null
  return (
    <div className="rounded-md border border-border px-3 py-2 text-sm">
      {title && <h4 className="mb-1 font-medium">{title}</h4>}
      <dl className="flex flex-col gap-1 tabular-nums">
        {rows.map(([label, value], index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the rows never change their order
          <div key={index} className="flex justify-between gap-4">
            <dt className="wrap-anywhere min-w-0">{label}</dt>
            <dd className="text-right">{value}</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}

export function OperationWarnings({ title, warnings }: { title: string; warnings: string[] | null | undefined }) {
  if (!warnings?.length) return null
  return (
    <div className="text-sm text-warning">
      <h4 className="font-medium">{title}</h4>
      <ul className="list-disc pl-5">
        {[...new Set(warnings)].map((warning) => (
          <li key={warning}>{warning}</li>
        ))}
      </ul>
    </div>
  )
}
