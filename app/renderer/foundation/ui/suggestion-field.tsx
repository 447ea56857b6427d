import { ChevronDown } from 'lucide-react'
import { type ComponentProps, type KeyboardEvent, type ReactNode, useRef } from 'react'
import { cleanPastedText } from '@/foundation/format/clean-pasted-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from './cn'
import { FIELD_CLASSES, pasteAs } from './input'
import { Listbox, ListboxOption, useListbox } from './listbox'

export interface Suggestion {
  value: string
  label: ReactNode
  /** Small text next to the label. */
  detail?: ReactNode
}

interface SuggestionFieldProps
  extends Pick<
    ComponentProps<'input'>,
    'id' | 'placeholder' | 'aria-label' | 'aria-describedby' | 'aria-invalid' | 'aria-required' | 'onPaste'
  > {
  /** The text of the input. */
  text: string
  onType: (text: string) => void
  suggestions: Suggestion[]
  /** The suggestions belong to a previous text. */
  areOld?: boolean
  /** The heading above the suggestions. A field without it has no suggestions. */
  heading: string | undefined
  /** The selected value, for a field that has only one: then choosing a suggestion closes the list. */
  current?: string
  onChoose: (value: string) => void
  /** Called for keys that the list doesn't handle, such as Enter without a highlighted suggestion. */
  onKeyDown: (event: KeyboardEvent<HTMLInputElement>) => void
  onLeave?: () => void
  className?: string
  /** Shown before the text input. */
  children?: ReactNode
  /** Shown after the text input, such as a clear button. */
  end?: ReactNode
}

/** A text input with suggestions below it. The user may also enter any other text. */
export function SuggestionField({
  text,
  onType,
  suggestions,
  areOld,
  heading,
  current,
  onChoose,
  onKeyDown,
  onLeave,
  className,
  children,
  end,
  ...fieldProps
}: SuggestionFieldProps) {
  const { t } = useTexts('common')
  const frame = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const { isOpen, open, close, handleKey, inputProps, list } = useListbox({
    field: frame,
    count: suggestions.length,
    areOld,
    isFilled: suggestions.length > 0,
    current: suggestions.findIndex(({ value }) => value === current),
    onChoose: (index) => onChoose(suggestions[index]?.value ?? ''),
    staysOpen: current === undefined,
    onLeave,
  })

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a click next to the text only focuses the input
    // biome-ignore lint/a11y/useKeyWithClickEvents: the input itself can be reached with the keyboard
    <div
      ref={frame}
      // Clicking a chip, the arrow or the list leaves the focus in the input.
      onMouseDown={(event) => event.target !== input.current && event.preventDefault()}
      onClick={() => {
        input.current?.focus()
        if (!isOpen) open()
      }}
      className={cn(
        FIELD_CLASSES,
        'flex min-h-control cursor-text flex-wrap items-center gap-1 py-1 pr-1 pl-1.5',
        'has-[[aria-invalid=true]]:border-danger has-[[aria-invalid=true]]:outline-danger/35',
        'has-[input:focus-visible]:border-ring has-[input:focus-visible]:outline-2 has-[input:focus-visible]:outline-ring/35',
        className,
      )}
    >
      {children}
      <input
        onPaste={pasteAs(cleanPastedText)}
        {...fieldProps}
        {...inputProps}
        {...(!heading && PLAIN_INPUT)}
        ref={input}
        autoCapitalize="off"
        value={text}
        onChange={({ target }) => {
          onType(target.value)
          open()
        }}
        onKeyDown={(event) => {
          if (handleKey(event)) return
          // The list may cover the button that the user needs next.
          if (event.key === 'Enter') close()
          onKeyDown(event)
        }}
        className="min-w-24 flex-1 bg-transparent px-1 outline-none placeholder:text-faint-foreground"
      />
      {end}
      {heading && (
        <button
          type="button"
          tabIndex={-1}
          aria-label={t('showOptions')}
          onClick={(event) => {
            event.stopPropagation()
            input.current?.focus()
            if (isOpen) close()
            else open()
          }}
          className="flex size-6 shrink-0 items-center justify-center rounded-sm text-muted-foreground hover:text-foreground"
        >
          <ChevronDown className={cn('size-4 transition-transform', isOpen && 'rotate-180')} />
        </button>
      )}
      {heading && isOpen && (
        <Listbox list={list} label={heading}>
          <p aria-hidden className="px-2 pt-1 pb-1.5 text-muted-foreground text-xs">
            {heading}
          </p>
          {suggestions.map(({ value, label, detail }, index) => (
            <ListboxOption
              key={value}
              list={list}
              index={index}
              isCurrent={value === current}
              className="justify-between gap-3 aria-selected:bg-brand-muted"
            >
              <span className="truncate">{label}</span>
              {detail && <span className="min-w-0 shrink-[2] truncate text-muted-foreground text-xs">{detail}</span>}
            </ListboxOption>
          ))}
        </Listbox>
      )}
    </div>
  )
}

/** Overrides the combobox attributes of `inputProps`, for a field without suggestions. */
const PLAIN_INPUT = { role: undefined, 'aria-expanded': undefined, 'aria-autocomplete': undefined }
