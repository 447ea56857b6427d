import { useLayoutEffect, useRef, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'

/** Four lines, in pixels. */
const HEIGHT = 72

/** The summary of earlier messages. A long one is collapsed at first. */
export function SessionSummaryBanner({ summary }: { summary: string }) {
  const { t } = useTexts('sessions')
  const text = useRef<HTMLParagraphElement>(null)
  const [isLong, setLong] = useState(false)
  const [isOpen, setOpen] = useState(false)
  useLayoutEffect(() => {
    if (!text.current) return
    // The text's height depends on the width of the page.
    const changes = new ResizeObserver(([entry]) => setLong((entry?.contentRect.height ?? 0) > HEIGHT))
    changes.observe(text.current)
    return () => changes.disconnect()
  }, [])
  return (
    <div className="rounded-md bg-muted px-3 py-2 text-sm">
      <div className="overflow-hidden leading-4.5" style={{ maxHeight: isOpen ? undefined : HEIGHT }}>
        <p ref={text} className="wrap-anywhere whitespace-pre-line">
          <strong className="font-medium">{t('summary.title')}:</strong> {summary}
        </p>
      </div>
      {isLong && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="mt-1 font-medium text-brand text-xs hover:underline pointer-coarse:min-h-11"
        >
          {t(isOpen ? 'summary.less' : 'summary.more')}
        </button>
      )}
    </div>
  )
}
