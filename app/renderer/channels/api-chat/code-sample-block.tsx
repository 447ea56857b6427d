import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import { HighlightedCode } from '@/markdown/code-highlighter'

/** A titled code sample with a copy button. */
export function CodeSampleBlock({ title, code, language }: { title: string; code: string; language?: string }) {
  const { t } = useTexts('api-chat')
  return (
    <div className="min-w-0 overflow-hidden rounded-md border border-border">
      <div className="flex items-center justify-between gap-2 border-border border-b bg-muted px-3 py-1.5">
        <span className="min-w-0 font-medium text-sm">{title}</span>
        <CopyButton
          variant="ghost"
          size="xs"
          value={code}
          label={`${t('integration.copyCode')}: ${title}`}
          copied={t('integration.copiedCode')}
        >
          {t('integration.copyCode')}
        </CopyButton>
      </div>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls long lines */}
      <pre tabIndex={0} className="overflow-x-auto px-3 py-2 font-mono text-xs leading-5">
        <HighlightedCode code={code} language={language} />
      </pre>
    </div>
  )
}
