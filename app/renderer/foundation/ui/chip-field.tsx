import { X } from 'lucide-react'
import { type ReactNode, useId } from 'react'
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
  /** What is wrong with the typed text. */
  error?: string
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
 * A field that lists texts as chips. Enter or a comma turns the typed text into a chip. So does leaving the field, unless
 * it has suggestions: there the text may only have been a search.
 */
export function ChipField(props: SuggestingProps) {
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
    drawValue,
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
        onPaste={pasteAs(pastedList)}
        aria-invalid={error ? true : undefined}
        aria-describedby={[error && errorId, fieldProps['aria-describedby']].filter(Boolean).join(' ') || undefined}
        aria-label={fieldProps['aria-label'] ?? (fieldProps.id ? undefined : placeholder)}
        placeholder={value.length ? undefined : placeholder}
        text={text}
        // The keyboards of phones tell of a comma only by the text, as a paste does.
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
          if (!heading || value.includes(typed)) addTyped()
        }}
        onKeyDown={(event) => {
          if (event.key === 'Enter' || event.key === ',') {
            event.preventDefault()
            addTyped()
          }
          // Holding the key clears the text, not the chips before it.
          if (event.key === 'Backspace' && !event.repeat && !text && value.length) onChange(value.slice(0, -1))
        }}
      >
        {value.map((one, place) => (
          <span
            // Tells repeated ones apart.
            key={`${one} ${value.indexOf(one, place + 1)}`}
            className="flex h-6 min-w-0 max-w-full items-center gap-0.5 rounded-sm bg-muted pr-0.5 pl-2 text-xs pointer-coarse:h-8"
          >
            <span className="truncate">{drawValue ? drawValue(one) : <code>{one}</code>}</span>
            <button
              type="button"
              aria-label={removeLabel?.(one) ?? `${t('remove')}: ${one}`}
              onClick={(event) => {
                event.stopPropagation()
                if (event.currentTarget === document.activeElement) focusAfter(event.currentTarget.parentElement)
                onChange(value.toSpliced(place, 1))
              }}
              className="flex size-5 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:bg-hover hover:text-foreground pointer-coarse:size-8"
            >
              <X className="size-3" />
            </button>
          </span>
        ))}
      </SuggestionField>
      {error && (
        <p id={errorId} data-problem className="text-danger text-xs">
          {error}
        </p>
      )}
    </>
  )
}

/** The cross of the next chip, else the text input. */
function focusAfter(chip: Element | null) {
  const next = chip?.nextElementSibling
  const target = next?.querySelector('button') ?? next
  if (target instanceof HTMLElement) target.focus()
}
