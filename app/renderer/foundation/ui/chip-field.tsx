import { X } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { pastedList } from '@/foundation/format/pasted-list'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { pasteAs } from './input'
import { type Suggestion, SuggestionField } from './suggestion-field'

export interface ChipFieldProps {
  /** In the order chosen. Any text is good, not only what is suggested. */
  value: string[]
  onChange: (value: string[]) => void
  /** Shown while the list is empty. */
  placeholder?: string
  className?: string
  id?: string
  'aria-label'?: string
  'aria-describedby'?: string
  'aria-required'?: boolean
}

export interface SuggestingProps extends ChipFieldProps {
  text: string
  onType: (text: string) => void
  /** For the typed text; those that were chosen are left out. */
  suggestions?: Suggestion[]
  areOld?: boolean
  heading?: string
  /** Offers the typed text itself below the suggestions, after these words: it counts as much as they do. */
  typedLabel?: string
  /** Names a button that takes the typed text, for hands that look for one. */
  addLabel?: string
  /** What the cross of a chip is called. */
  removeLabel?: (value: string) => string
  /** The same text may stand in the list more than once. */
  mayRepeat?: boolean
  /** What a chip shows; its value unless given. */
  drawValue?: (value: string) => ReactNode
}

/**
 * A field that lists texts as chips. What is typed counts from its first letter, so that a "Save" knows of it, and becomes
 * a chip with Enter, with a comma, and when the field is left.
 */
export function ChipField(props: SuggestingProps) {
  const {
    value,
    onChange,
    placeholder,
    text,
    onType,
    suggestions = [],
    heading,
    typedLabel,
    addLabel,
    mayRepeat,
    drawValue,
    removeLabel,
    ...fieldProps
  } = props
  const { t } = useTexts('common')
  const typed = text.trim()
  const [counts, setCounts] = useState(false)
  const entry = value.filter((one) => counts && one === typed)
  const chips = value.filter((one) => !entry.includes(one))
  const choices = suggestions.filter((one) => !chips.includes(one.value))
  if (typedLabel && typed && ![...chips, ...choices.map((one) => one.value)].includes(typed))
    choices.push({ value: typed, label: `${typedLabel} ${typed}` })

  function type(text: string) {
    const next = text.trim()
    // One that is there as a chip may be the beginning of another.
    const isNew = next !== '' && !chips.includes(next)
    setCounts(isNew)
    if (isNew || entry.length) onChange(isNew ? [...chips, next] : chips)
    onType(text)
  }

  function add(given: string) {
    const added = given.split(/[,\n]/).map((one) => one.trim())
    const all = [...chips, ...added.filter(Boolean)]
    const next = mayRepeat ? all : [...new Set(all)]
    setCounts(false)
    if (entry.length || next.length > chips.length) onChange(next)
    onType('')
  }

  return (
    <SuggestionField
      {...fieldProps}
      onPaste={pasteAs(pastedList)}
      aria-label={fieldProps['aria-label'] ?? (fieldProps.id ? undefined : placeholder)}
      placeholder={chips.length ? undefined : placeholder}
      text={text}
      // The keyboards of phones tell of a comma only by the text, as a paste does.
      onType={(next) => (next.includes(',') ? add(next) : type(next))}
      suggestions={choices}
      heading={heading}
      onChoose={add}
      end={
        addLabel && (
          <Button
            type="button"
            variant="ghost"
            size="xs"
            className="pointer-coarse:h-8"
            tabIndex={-1}
            disabled={!typed}
            onClick={() => add(text)}
          >
            {addLabel}
          </Button>
        )
      }
      onLeave={() => add(text)}
      onKeyDown={(event) => {
        if (event.key === 'Enter' || event.key === ',') {
          event.preventDefault()
          add(text)
        } else if (event.key === 'Backspace' && !text && value.length) onChange(value.slice(0, -1))
      }}
    >
      {chips.map((one, place) => (
        <span
          // Tells repeated ones apart.
          key={`${one} ${chips.indexOf(one, place + 1)}`}
          className="flex h-6 min-w-0 max-w-full items-center gap-0.5 rounded-sm bg-muted pr-0.5 pl-2 text-xs pointer-coarse:h-8"
        >
          <span className="truncate">{drawValue ? drawValue(one) : <code>{one}</code>}</span>
          <button
            type="button"
            aria-label={removeLabel?.(one) ?? `${t('remove')}: ${one}`}
            onClick={(event) => {
              event.stopPropagation()
              if (event.currentTarget === document.activeElement) focusAfter(event.currentTarget.parentElement)
              onChange([...chips.toSpliced(place, 1), ...entry])
            }}
            className="flex size-5 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:size-8"
          >
            <X className="size-3" />
          </button>
        </span>
      ))}
    </SuggestionField>
  )
}

/** The cross of the next chip, else the text input. */
function focusAfter(chip: Element | null) {
  const next = chip?.nextElementSibling
  const target = next?.querySelector('button') ?? next
  if (target instanceof HTMLElement) target.focus()
}
