import { Search, X } from 'lucide-react'
import { type KeyboardEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from './cn'
import { Input } from './input'

interface SearchInputProps {
  value: string
  /** Left out within a form that reads the text by its `name` when it is submitted. */
  onChange?: (text: string) => void
  name?: string
  placeholder?: string
  /** For screen readers, where the placeholder doesn't name it. */
  label?: string
  className?: string
  inputClassName?: string
  /** Milliseconds between the last keystroke and the report. */
  delay?: number
}

/** Reports what was typed once typing pauses or Enter is pressed, and nothing else; follows a value that changes from outside. */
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
  /** Keystrokes so far. */
  const [typed, setTyped] = useState(0)
  const [known, setKnown] = useState({ value, reported: value, typed })

  // A screen may give back what it was told a little later or trimmed: that must not take letters typed since. A form
  // is told nothing.
  if (value !== known.value) {
    setKnown({ ...known, value })
    if (!onChange || value.trim() !== known.reported.trim()) setText(value)
  }

  function tell() {
    // A screen that was hidden for a while starts its effects again, and has nothing new to tell.
    if (known.typed === typed) return
    setKnown({ value, reported: text, typed })
    onChange?.(text)
  }
  const report = useEffectEvent(tell)
  // biome-ignore lint/correctness/useExhaustiveDependencies: every keystroke starts the wait anew
  useEffect(() => {
    const timer = setTimeout(report, delay)
    return () => clearTimeout(timer)
  }, [typed, delay])

  const input = useRef<HTMLInputElement>(null)
  function type(next: string) {
    setText(next)
    setTyped(typed + 1)
  }

  /**
   * Enter asks at once. It isn't for the form around the box, which may still hold what an earlier search has found.
   * Escape empties the box, before it closes the dialog around it.
   */
  function press(event: KeyboardEvent) {
    if (event.key === 'Escape' && text) {
      event.preventDefault()
      event.stopPropagation()
      type('')
    }
    if (event.key !== 'Enter' || !onChange) return
    event.preventDefault()
    tell()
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
        // The browser's own way to empty it is out of reach of the keyboard.
        className={cn('pl-8 [&::-webkit-search-cancel-button]:hidden', text && 'pr-8', inputClassName)}
        onChange={(event) => type(event.target.value)}
        onKeyDown={press}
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
