import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import { HighlightedCode } from '@/markdown/code-highlighter'
import { prettyJson } from './pretty-json'

/** The input or output of a step. JSON is formatted on screen, but copied in its original form. */
export function PreviewBlock({ label, text }: { label: string; text: string }) {
  const { t } = useTexts('common')
  const shown = prettyJson(text)
  return (
    <div className="min-w-0">
      <div className="flex items-center justify-between gap-2 text-muted-foreground">
        <span className="font-medium text-xs">{label}</span>
        <CopyButton variant="ghost" size="xs" value={text} label={`${t('copy')}: ${label.replace(/:$/, '')}`}>
          {t('copy')}
        </CopyButton>
      </div>
      <pre
        // biome-ignore lint/a11y/noNoninteractiveTabindex: makes long texts scrollable by keyboard
        tabIndex={0}
        className="wrap-anywhere max-h-56 overflow-y-auto whitespace-pre-wrap rounded-md border border-border bg-surface px-3 py-2 font-mono text-xs leading-5"
      >
        <HighlightedCode code={shown.text} language={shown.isJson ? 'json' : undefined} />
      </pre>
    </div>
  )
}
