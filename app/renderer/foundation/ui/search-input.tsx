import { Search, X } from 'lucide-react'
import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from './cn'
import { Input } from './input'

interface SearchInputProps {
  value: string
  /** Omit it in a form that reads the text by its `name` on submit. */
  onChange?: (text: string) => void
  name?: string
  placeholder?: string
  /** The accessible label, by default the placeholder. */
  label?: string
  className?: string
  inputClassName?: string
  /** Milliseconds between the last keystroke and the call of `onChange`. */
  delay?: number
}

/**
 * A search field. It calls `onChange` once typing pauses or Enter is pressed, and follows a `value` that changes from
 * outside.
 */
export function SearchInput({
  value,
  onChange,
  name,
  placeholder,
  label,
  className,
  inputClassName,
  delay = 300,
}: SearchInputProps) {
  const { t } = useTexts('common')
  const [text, setText] = useState(value)
  const [editCount, setEditCount] = useState(0)
  const [known, setKnown] = useState({ value, reported: value, editCount })

  // `value` may be the reported text, but delayed or trimmed: then it must not replace what the user has typed since.
  // Without `onChange` nothing was reported.
  if (value !== known.value) {
    setKnown({ ...known, value })
    if (!onChange || value.trim() !== known.reported.trim()) setText(value)
  }

  function reportNow() {
    // Effects run again when a screen is shown again after a lost connection. Then there is nothing new to report.
    if (known.editCount === editCount) return
    setKnown({ value, reported: text, editCount })
    onChange?.(text)
  }
  const report = useEffectEvent(reportNow)
  // biome-ignore lint/correctness/useExhaustiveDependencies: every keystroke restarts the delay
  useEffect(() => {
    const timer = setTimeout(report, delay)
    return () => clearTimeout(timer)
  }, [editCount, delay])

  const input = useRef<HTMLInputElement>(null)
  function type(next: string) {
    setText(next)
    setEditCount(editCount + 1)
  }

  /**
   * Enter searches immediately. It doesn't submit the form around the field, which may still show the previous results.
   * Escape clears the field before it closes the dialog around it.
   */
  function handleKey(event: KeyboardEvent) {
    if (event.key === 'Escape' && text) {
      event.preventDefault()
      event.stopPropagation()
      type('')
    }
    if (event.key !== 'Enter' || !onChange) return
    event.preventDefault()
    reportNow()
  }

  const hint = placeholder ?? t('searchPlaceholder')
  return (
    <div className={cn('relative w-full sm:w-64', className)}>
      <Search
        aria-hidden
        className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
      />
      <Input
        ref={input}
        type="search"
        name={name}
        value={text}
        placeholder={hint}
        aria-label={label ?? hint}
        // The browser's own clear button can't be reached with the keyboard.
        className={cn('pl-8 [&::-webkit-search-cancel-button]:hidden', text && 'pr-8', inputClassName)}
        onChange={(event) => type(event.target.value)}
        onKeyDown={handleKey}
      />
      {text && (
        <button
          type="button"
          aria-label={t('clearSearch')}
          onClick={() => {
            type('')
            input.current?.focus()
          }}
          className="absolute top-1/2 right-1 flex size-6 -translate-y-1/2 items-center justify-center rounded-sm text-muted-foreground hover:text-foreground pointer-coarse:size-9"
        >
          <X className="size-3.5" />
        </button>
      )}
    </div>
  )
}
