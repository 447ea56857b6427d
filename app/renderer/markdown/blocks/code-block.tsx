import { useTexts } from '@/foundation/texts/use-texts'
import { CopyButton } from '@/foundation/ui/copy-button'
import { HighlightedCode } from '../code-highlighter'
import { LongText } from '../long-text'
import { useIsIdle } from './use-is-idle'

interface CodeBlockProps {
  code: string
  language?: string
  /** More lines may follow. The code is highlighted when it is complete. */
  isOpen?: boolean
}

export function CodeBlock({ code, language, isOpen = false }: CodeBlockProps) {
  const { t } = useTexts('common')
  const isComplete = useIsIdle(code, isOpen)
  return (
    <div className="md-code">
      <div>
        <span>{language ? language.toUpperCase() : 'code'}</span>
        <CopyButton value={code} label={t('copyCode')} size="icon-xs" className="md-on-hover" />
      </div>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: makes long lines scrollable by keyboard */}
      <pre tabIndex={0}>
        <code className="md-plain-code">
          <HighlightedCode code={code} language={isComplete ? language : undefined}>
            <LongText text={code} />
          </HighlightedCode>
        </code>
      </pre>
    </div>
  )
}
