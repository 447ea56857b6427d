import { Download, Square } from 'lucide-react'
import { useRef, useState } from 'react'
import { VisibleAgentError } from '@/chat/visible-agent-error'
import { isNotFound } from '@/foundation/connection/api-error'
import { usePublishRecordName } from '@/foundation/screens/record-name'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { CopyButton } from '@/foundation/ui/copy-button'
import { DataState } from '@/foundation/ui/data-state'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { IconButton } from '@/foundation/ui/icon-button'
import { Spinner } from '@/foundation/ui/spinner'
import type { Trace, TraceDetail } from '../trace'
import { useExportTrace } from '../use-trace-actions'
import { useTrace } from '../use-traces'
import { FailedSteps } from './failed-steps'
import { PreviewBlock } from './preview-block'
import { type SelectedSpan, SpanTree } from './span-tree-list'
import { TraceSummary } from './trace-summary'

interface TraceDetailDialogProps {
  traceId: string
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Shows another trace in this dialog. */
  onNavigate: (traceId: string) => void
  onStop: (trace: Trace) => Promise<void>
}

/** A run of an agent with all its steps, updated while the run is active. */
export function TraceDetailDialog({ traceId, open, onOpenChange, ...actions }: TraceDetailDialogProps) {
  const content = useRef<HTMLDivElement>(null)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent ref={content} initialFocus={content} className="max-w-5xl">
        <ShownTrace key={traceId} traceId={traceId} {...actions} />
      </DialogContent>
    </Dialog>
  )
}

function ShownTrace({
  traceId,
  onNavigate,
  onStop,
}: Pick<TraceDetailDialogProps, 'traceId' | 'onNavigate' | 'onStop'>) {
  const { t } = useTexts('traces')
  const query = useTrace(traceId)
  const exportTrace = useExportTrace()
  const trace = query.data?.trace
  usePublishRecordName(trace ? trace.name || t('unnamed') : '')
  return (
    <>
      <DialogHeader className="flex-row flex-wrap items-center gap-x-2">
        <DialogTitle className="mr-auto">{t('detail.title')}</DialogTitle>
        {trace?.status === 'running' && (
          <Button type="button" variant="destructive-outline" size="sm" onClick={() => onStop(trace)}>
            <Square className="fill-current" />
            {t('stopRun.action')}
          </Button>
        )}
        <CopyButton className="size-control-sm" value={traceId} label={t('detail.copyId')} />
        <IconButton
          className="size-control-sm"
          label={t('detail.export')}
          disabled={!trace}
          onClick={() => exportTrace.fetch(traceId)}
        >
          <Download />
        </IconButton>
      </DialogHeader>
      {(query.data === undefined ? isNotFound(query.error) : !trace) ? (
        <p className="py-16 text-center text-muted-foreground">{t('detail.notFound')}</p>
      ) : (
        <DataState query={query} skeleton={<Spinner className="mx-auto my-16 size-6" />}>
          {(detail) => <TraceContent detail={detail} onNavigate={onNavigate} />}
        </DataState>
      )}
    </>
  )
}

function TraceContent({ detail, onNavigate }: { detail: TraceDetail; onNavigate: (traceId: string) => void }) {
  const { t } = useTexts('traces')
  const [selected, setSelected] = useState<SelectedSpan>()
  const above = useRef<HTMLDivElement>(null)
  const { trace } = detail
  const spans = detail.spans ?? []
  return (
    <div className="flex flex-col gap-4">
      <div ref={above} className="flex flex-col gap-4">
        <TraceSummary trace={trace} onNavigate={onNavigate} />
        {trace.input_preview && <PreviewBlock label={t('detail.input')} text={trace.input_preview} />}
        {trace.output_preview && <PreviewBlock label={t('detail.output')} text={trace.output_preview} />}
        {trace.error && (
          <VisibleAgentError
            rawError={trace.error}
            className="rounded-lg border border-danger-border bg-danger-muted px-3 py-2.5 text-sm"
            summaryClassName="text-danger"
          />
        )}
        <FailedSteps spans={spans} selectedId={selected?.id} onSelect={(id) => setSelected({ id })} />
      </div>
      {spans.length > 0 && <SpanTree spans={spans} selected={selected} above={above} />}
    </div>
  )
}
