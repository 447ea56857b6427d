import { cn } from '@/foundation/ui/cn'
import { MarkdownRenderer } from '../markdown-renderer'
import './streaming-text.css'
import { TypingDots } from './typing-dots'

/** An answer while it is written: a caret blinks at its end. */
export function StreamingText({ text, isWriting }: { text: string; isWriting: boolean }) {
  if (!text) return <TypingDots />
  return (
    <div className={cn(isWriting && 'streaming-text')}>
      <MarkdownRenderer content={text} />
    </div>
  )
}
