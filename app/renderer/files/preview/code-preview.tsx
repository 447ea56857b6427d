import { cn } from '@/foundation/ui/cn'
import { HighlightedCode } from '@/markdown/code-highlighter'
import { LongText } from '@/markdown/long-text'
import { PreviewFrame } from './preview-frame'

/** Others keep their name above a plain text. */
const COLOURED = new Set(
  'typescript tsx javascript jsx python go bash json yaml css html xml sql rust ruby java c cpp lua'.split(' '),
)

/** In a longer text the lines wrap: to know the longest one, all would have to be laid out. */
const LONGEST_UNWRAPPED = 100_000
const WRAPPED = 'wrap-anywhere whitespace-pre-wrap'

export function CodePreview({ content, language }: { content: string; language: string }) {
  const wraps = content.length > LONGEST_UNWRAPPED
  return (
    <PreviewFrame label={language || 'text'} content={content}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls long lines */}
      <pre tabIndex={0} className={cn('min-h-0 overflow-auto p-3 text-xs leading-5', wraps && WRAPPED)}>
        <HighlightedCode code={content} language={COLOURED.has(language) ? language : undefined}>
          <LongText text={content} wraps={wraps} />
        </HighlightedCode>
      </pre>
    </PreviewFrame>
  )
}
