import { Info } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { MarkdownRenderer } from '@/markdown/markdown-renderer'
import { splitSystemMessage } from '../session-texts'

/** A message of the platform in the transcript. */
export function SystemMessageNotice({ content }: { content: string }) {
  const { t } = useTexts('sessions')
  const [isOpen, setOpen] = useState(false)
  const { headline, body } = splitSystemMessage(content)
  return (
    <div className="rounded-lg border border-border-strong border-dashed px-3 py-2 text-muted-foreground text-sm">
      <div className="flex items-start gap-2">
        <Info aria-hidden className="mt-0.5 size-4 shrink-0" />
        <span className="wrap-anywhere min-w-0 flex-1">{headline || t('system.title')}</span>
        {body && (
          <button
            type="button"
            aria-expanded={isOpen}
            onClick={() => setOpen(!isOpen)}
            className="shrink-0 font-medium text-xs leading-5 hover:text-foreground hover:underline pointer-coarse:min-h-11"
          >
            {t(isOpen ? 'system.hide' : 'system.show')}
          </button>
        )}
      </div>
      {isOpen && <MarkdownRenderer content={body} className="mt-2 text-xs" />}
    </div>
  )
}
