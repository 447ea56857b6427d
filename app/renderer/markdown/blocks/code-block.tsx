import { Check, Copy } from 'lucide-react'
import { useClipboard } from '@/foundation/hooks/use-clipboard'
import { useTexts } from '@/foundation/texts/use-texts'
import { HighlightedCode } from '../code-highlighter'
import { LongText } from '../long-text'
import { useIsStill } from './use-is-still'

interface CodeBlockProps {
  code: string
  language?: string
  /** More lines may follow: the colours wait for the last one. */
  isOpen?: boolean
}

export function CodeBlock({ code, language, isOpen = false }: CodeBlockProps) {
  const { t } = useTexts('common')
  const { copied, copy } = useClipboard()
  const isComplete = useIsStill(code, isOpen)
  return (
    <div className="md-code">
      <div>
        <span>{language ? language.toUpperCase() : 'code'}</span>
        <button
          type="button"
          className="md-on-hover"
          title={t('copyCode')}
          aria-label={t('copyCode')}
          onClick={() => void copy(code)}
        >
          {copied ? <Check /> : <Copy />}
        </button>
      </div>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls long lines */}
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
