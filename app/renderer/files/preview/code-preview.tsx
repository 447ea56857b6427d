import { cn } from '@/foundation/ui/cn'
import { HighlightedCode } from '@/markdown/code-highlighter'
import { LongText } from '@/markdown/long-text'
import { PreviewFrame } from './preview-frame'

/** The languages with syntax highlighting. Others are shown as plain text below their name. */
const COLOURED = new Set(
  'typescript tsx javascript jsx python go bash json yaml css html xml sql rust ruby java c cpp lua'.split(' '),
)

/**
 * In characters. The lines of longer texts wrap, because finding the longest line would require a layout of all lines.
 */
const MAX_UNWRAPPED_LENGTH = 100_000
const WRAPPED = 'wrap-anywhere whitespace-pre-wrap'

export function CodePreview({ content, language }: { content: string; language: string }) {
  const wraps = content.length > MAX_UNWRAPPED_LENGTH
  return (
    <PreviewFrame label={language || 'text'} content={content}>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: makes long lines scrollable by keyboard */}
      <pre tabIndex={0} className={cn('min-h-0 overflow-auto p-3 text-xs leading-5', wraps && WRAPPED)}>
        <HighlightedCode code={content} language={COLOURED.has(language) ? language : undefined}>
          <LongText text={content} wraps={wraps} />
        </HighlightedCode>
      </pre>
    </PreviewFrame>
  )
}
