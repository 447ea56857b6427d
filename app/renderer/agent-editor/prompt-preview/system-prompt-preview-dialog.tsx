import { TriangleAlert } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import { quoteError } from '@/foundation/errors/describe-error'
import { formatNumber } from '@/foundation/format/numbers'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertTitle } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { LoadFailure } from '@/foundation/ui/data-state'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { Spinner } from '@/foundation/ui/spinner'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { PROMPT_CACHE_BOUNDARY } from './prompt-sections'
import { PromptSectionsView } from './prompt-sections-view'
import {
  PROMPT_MODES,
  type PromptMode,
  type SystemPromptPreview,
  useSystemPromptPreview,
} from './use-system-prompt-preview'

interface SystemPromptPreviewDialogProps {
  agentKey: string
  open: boolean
  onOpenChange: (open: boolean) => void
}

type View = 'raw' | 'rendered'

/** The system prompt of an agent, in each of the server's modes. */
export function SystemPromptPreviewDialog({ agentKey, open, onOpenChange }: SystemPromptPreviewDialogProps) {
  const { t } = useTexts('agents')
  const [mode, setMode] = useState<PromptMode>('full')
  const [view, setView] = useState<View>('raw')
  // The control responds before the long text is rendered again.
  const shownView = useDeferredValue(view)
  const { data, error, isFetching, refetch } = useSystemPromptPreview(agentKey, mode, open)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:h-[85dvh] sm:max-w-4xl">
        <Tabs value={mode} onValueChange={setMode} className="contents">
          <DialogHeader className="gap-2 pb-0">
            <DialogTitle className="flex flex-wrap items-center gap-x-2.5 gap-y-1">
              {t('preview.title')}
              {data?.token_usage && <TokenChip usage={data.token_usage} />}
            </DialogTitle>
            <div className="-mr-7 flex flex-wrap items-center gap-x-3 gap-y-1 pb-2">
              <TabsList aria-label={t('preview.modes')} className="shadow-none">
                {PROMPT_MODES.map((one) => (
                  <TabsTrigger key={one} value={one} className="capitalize">
                    {one}
                  </TabsTrigger>
                ))}
              </TabsList>
              <span aria-hidden className="h-5 w-px bg-border max-sm:hidden" />
              <SegmentedControl
                label={t('preview.title')}
                value={view}
                onChange={setView}
                choices={VIEWS.map((value) => ({ value, label: t(`preview.${value}`) }))}
              />
              <span className="ml-auto text-muted-foreground text-xs">{t('preview.base')}</span>
            </div>
          </DialogHeader>
          <TabsContent value={mode} className="flex flex-1 flex-col gap-4">
            {data ? (
              <Preview preview={data} view={shownView} />
            ) : error ? (
              <LoadFailure
                error={error.message || t('preview.failed')}
                describe={quoteError}
                retrying={isFetching}
                onRetry={refetch}
              />
            ) : (
              <Spinner className="m-auto size-5" />
            )}
          </TabsContent>
        </Tabs>
      </DialogContent>
    </Dialog>
  )
}

const VIEWS: View[] = ['raw', 'rendered']

function Preview({ preview, view }: { preview: SystemPromptPreview; view: View }) {
  const { t } = useTexts('agents')
  const { prompt } = preview
  const warnings = preview.warnings ?? []
  return (
    <>
      {warnings.length > 0 && (
        <Alert tone="warning" role="note" icon={<TriangleAlert />}>
          <AlertTitle>{t('preview.warnings')}</AlertTitle>
          <ul className="list-disc pl-4 text-foreground">
            {warnings.map(({ code, message }) => (
              <li key={code + message}>{message}</li>
            ))}
          </ul>
        </Alert>
      )}
      {!prompt ? (
        <p className="text-muted-foreground text-sm italic">(empty)</p>
      ) : view === 'rendered' ? (
        <PromptSectionsView prompt={prompt} />
      ) : (
        <pre className="wrap-anywhere whitespace-pre-wrap rounded-lg border border-border bg-surface p-4 font-mono text-xs leading-5">
          {prompt.replace(PROMPT_CACHE_BOUNDARY, `${PROMPT_CACHE_BOUNDARY}\n\n`)}
        </pre>
      )}
    </>
  )
}

function TokenChip({ usage }: { usage: NonNullable<SystemPromptPreview['token_usage']> }) {
  const { t, language } = useTexts('agents')
  const count = (tokens = 0) => formatNumber(tokens, language)
  const details = t('preview.tokensTip', {
    prompt: count(usage.prompt_tokens),
    tools: count(usage.tool_schema_tokens),
    model: usage.model || t('preview.unknownModel'),
  })
  return (
    <Badge variant="secondary" title={details} className="font-normal">
      ~{count(usage.total_tokens)} {t('preview.tokens')}
    </Badge>
  )
}
