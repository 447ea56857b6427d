import { X } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { cleanPastedList } from '@/foundation/format/clean-pasted-list'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from './button'
import { pasteAs } from './input'
import { type Suggestion, SuggestionField } from './suggestion-field'

/** For fields that wrap a `ChipField` and have suggestions of their own. */
export interface ChipListProps {
  /** In the order in which they were added. Any text is allowed, not only the suggestions. */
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

export interface ChipFieldProps extends ChipListProps {
  text: string
  onType: (text: string) => void
  /** The validation error of the typed text. */
  error?: string
  /** Suggestions for the typed text. Those that are in `value` already are left out. */
  suggestions?: Suggestion[]
  /** The suggestions belong to a previous text. */
  areOld?: boolean
  heading?: string
  /** Adds the typed text as the last suggestion, with this label in front of it. */
  typedLabel?: string
  /** The label of a button that adds the typed text, for users who don't think of the Enter key. */
  addLabel?: string
  /** The accessible label of a chip's remove button. */
  removeLabel?: (value: string) => string
  /** The list may contain the same text several times. */
  mayRepeat?: boolean
  /** Renders the content of a chip, by default its value. */
  renderValue?: (value: string) => ReactNode
}

/**
 * A field for a list of texts, shown as chips. Enter and comma add the typed text. Leaving the field adds it too,
 * unless the field has suggestions (`heading`): then the text may only have been a search.
 */
export function ChipField(props: ChipFieldProps) {
  const {
    value,
    onChange,
    placeholder,
    text,
    onType,
    error,
    suggestions = [],
    heading,
    typedLabel,
    addLabel,
    mayRepeat,
    renderValue,
    removeLabel,
    ...fieldProps
  } = props
  const { t } = useTexts('common')
  const errorId = useId()
  const typed = text.trim()
  const choices = suggestions.filter((one) => !value.includes(one.value))
  if (typedLabel && typed && ![...value, ...choices.map((one) => one.value)].includes(typed))
    choices.push({ value: typed, label: `${typedLabel} ${typed}` })

  function add(entries: string[]) {
    const all = [...value, ...entries.map((one) => one.trim()).filter(Boolean)]
    const next = mayRepeat ? all : [...new Set(all)]
    if (next.length > value.length) onChange(next)
    onType('')
  }
  const addTyped = (given = text) => add(given.split(/[,\n]/))

  return (
    <>
      <SuggestionField
        {...fieldProps}
        onPaste={pasteAs(cleanPastedList)}
        aria-invalid={error ? true : undefined}
        aria-describedby={[error && errorId, fieldProps['aria-describedby']].filter(Boolean).join(' ') || undefined}
        aria-label={fieldProps['aria-label'] ?? (fieldProps.id ? undefined : placeholder)}
        placeholder={value.length ? undefined : placeholder}
        text={text}
        // Phone keyboards report a comma only as part of the text, and a pasted text may contain several.
        onType={(next) => (next.includes(',') ? addTyped(next) : onType(next))}
        suggestions={choices}
        heading={heading}
        onChoose={(chosen) => add([chosen])}
        end={
          addLabel && (
            <Button
              type="button"
              variant="ghost"
              size="xs"
              className="pointer-coarse:h-8"
              tabIndex={-1}
              disabled={!typed}
              onClick={() => addTyped()}
            >
              {addLabel}
            </Button>
          )
        }
        onLeave={() => {
          // A text that is already a chip is only cleared.
          if (!heading || value.includes(typed)) addTyped()
        }}
        onKeyDown={(event) => {
          if (event.key === 'Enter' || event.key === ',') {
            event.preventDefault()
            addTyped()
          }
          // Holding Backspace only clears the text, not the chips before it.
          if (event.key === 'Backspace' && !event.repeat && !text && value.length) onChange(value.slice(0, -1))
        }}
      >
        {value.map((one, index) => (
          <span
            // The position of the next repetition makes it unique. For other texts it is -1, so the key doesn't change
            // when chips before it are removed.
            key={`${one} ${value.indexOf(one, index + 1)}`}
            className="flex h-6 min-w-0 max-w-full items-center gap-0.5 rounded-sm bg-muted pr-0.5 pl-2 text-xs pointer-coarse:h-8"
          >
            <span className="truncate">{renderValue ? renderValue(one) : <code>{one}</code>}</span>
            <button
              type="button"
              aria-label={removeLabel?.(one) ?? `${t('remove')}: ${one}`}
              onClick={(event) => {
                event.stopPropagation()
                if (event.currentTarget === document.activeElement) focusAfter(event.currentTarget.parentElement)
                onChange(value.toSpliced(index, 1))
              }}
              className="flex size-5 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:size-8"
            >
              <X className="size-3" />
            </button>
          </span>
        ))}
      </SuggestionField>
      {error && (
        <p id={errorId} data-error className="text-danger text-xs">
          {error}
        </p>
      )}
    </>
  )
}

/** Focuses the remove button of the next chip, or the text input after the last one. */
function focusAfter(chip: Element | null) {
  const next = chip?.nextElementSibling
  const target = next?.querySelector('button') ?? next
  if (target instanceof HTMLElement) target.focus()
}
