import { CircleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import type { HookTestResult } from '../use-hooks'
import { HookDecisionBadge } from './hook-decision-badge'
import { HookInputDiff } from './hook-input-diff'

/** The result of a test run. `input` is the tool's original input, for comparing it with the changed one. */
export function TestResult({ result, input }: { result: HookTestResult; input: unknown }) {
  const { t } = useTexts('hooks')
  return (
    <div className="flex min-w-0 flex-col gap-3">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-1.5 text-sm">
        <HookDecisionBadge decision={result.decision} />
        <span className="text-muted-foreground">
          {t('test.duration')}: <span className="text-foreground tabular-nums">{result.durationMs}ms</span>
        </span>
        {!!result.statusCode && (
          <span className="text-muted-foreground">
            {t('test.statusCode')}: <Badge variant="outline">{result.statusCode}</Badge>
          </span>
        )}
      </div>
      {result.reason && (
        <div className="rounded-md border border-border bg-muted/60 px-3 py-2">
          <Caption>{t('test.reason')}</Caption>
          <p className="wrap-anywhere text-sm">{result.reason}</p>
        </div>
      )}
      {result.stdout && <Output caption={t('test.stdout')} text={result.stdout} />}
      {result.stderr && <Output caption={t('test.stderr')} text={result.stderr} failed />}
      {result.error && (
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertDescription>{result.error}</AlertDescription>
        </Alert>
      )}
      {result.updatedInput && <HookInputDiff before={input} after={result.updatedInput} />}
    </div>
  )
}

function Output({ caption, text, failed }: { caption: string; text: string; failed?: boolean }) {
  return (
    <div>
      <Caption failed={failed}>{caption}</Caption>
      <pre
        className={cn(
          'wrap-anywhere mt-1 max-h-48 overflow-y-auto whitespace-pre-wrap rounded-md border px-3 py-2 font-mono text-xs',
          failed ? 'border-danger-border bg-danger-muted text-danger' : 'border-border bg-muted/60',
        )}
      >
        {text}
      </pre>
    </div>
  )
}

function Caption({ failed, children }: { failed?: boolean; children: string }) {
  return <p className={cn('font-medium text-xs', failed ? 'text-danger' : 'text-muted-foreground')}>{children}</p>
}
