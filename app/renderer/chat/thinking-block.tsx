import { Brain, ChevronDown } from 'lucide-react'
import { useId, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from '@/foundation/ui/cn'

/** The model's reasoning. It is collapsed, but expands while it is being streamed. */
export function ThinkingBlock({ text, isStreaming = false }: { text: string; isStreaming?: boolean }) {
  const { t } = useTexts('common')
  const bodyId = useId()
  const [isOpen, setIsOpen] = useState(isStreaming)
  /** Keeps the newest line in view, until the user scrolls up. */
  const [isFollowed, setIsFollowed] = useState(isStreaming)
  const [wasStreaming, setWasStreaming] = useState(isStreaming)
  if (isStreaming !== wasStreaming) {
    setWasStreaming(isStreaming)
    if (isStreaming) {
      setIsOpen(true)
      setIsFollowed(true)
    }
  }

  function toggle() {
    setIsOpen(!isOpen)
    setIsFollowed(isStreaming)
  }

  return (
    <div className="text-muted-foreground text-sm">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={isOpen ? bodyId : undefined}
        onClick={toggle}
        className="-ml-1.5 flex min-h-7 items-center pointer-coarse:min-h-11 gap-1.5 rounded-md px-1.5 font-medium hover:bg-muted hover:text-foreground"
      >
        <Brain aria-hidden className={cn('size-4', isStreaming && 'animate-pulse text-brand')} />
        {t(isStreaming ? 'thinkingStreaming' : 'thinking')}
        <ChevronDown aria-hidden className={cn('size-3.5 transition-transform', isOpen && 'rotate-180')} />
      </button>
      {isOpen && (
        <div
          id={bodyId}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: makes it scrollable by keyboard
          tabIndex={0}
          className={cn(
            'mt-1.5 flex max-h-72 overflow-y-auto border-border border-l-2 pl-3.5 leading-5',
            // A reversed column is scrolled from its end, so the newest line stays in view.
            isFollowed ? 'flex-col-reverse' : 'flex-col',
          )}
        >
          <div className="whitespace-pre-wrap break-words">
            {text}
            {isStreaming && (
              <span aria-hidden className="ml-0.5 animate-pulse">
                ▍
              </span>
            )}
          </div>
        </div>
      )}
    </div>
  )
}
