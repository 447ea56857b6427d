import { Check, ChevronDown } from 'lucide-react'
import { type ComponentProps, type ReactNode, useRef, useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from './cn'
import { Input } from './input'
import { Listbox, ListboxOption, useListbox } from './listbox'

export interface ComboboxOption {
  value: string
  label: string
  /** A shorter label, which the field shows once the option is chosen. */
  displayLabel?: string
  /** Additional search terms. */
  alias?: string
}

type FieldProps = Pick<
  ComponentProps<'input'>,
  | 'id'
  | 'name'
  | 'className'
  | 'autoFocus'
  | 'aria-label'
  | 'aria-labelledby'
  | 'aria-describedby'
  | 'aria-invalid'
  | 'aria-required'
>

export interface ComboboxProps extends FieldProps {
  value: string
  onChange: (value: string) => void
  /** Called when the user chooses an entry of the list, not while typing. */
  onSelect?: (value: string) => void
  options: ComboboxOption[]
  placeholder?: string
  /** The typed text becomes the value immediately. Otherwise the user can only choose an option. */
  allowCustom?: boolean
  customLabel?: string
  emptyText?: string
  disabled?: boolean
  /**
   * The options are search results, possibly none. They aren't filtered again, and the typed text can be chosen even if
   * there are none.
   */
  filtered?: boolean
  /** The options belong to a previous search text. */
  areOld?: boolean
  /** Called with the text of the field while the user types, even if only an option can become the value. */
  onType?: (text: string) => void
}

/** A text field with a list of options. With `allowCustom`, the default, it accepts any text. */
export function Combobox({
  value,
  onChange,
  onSelect,
  options,
  placeholder,
  allowCustom = true,
  customLabel,
  emptyText,
  disabled,
  filtered,
  areOld,
  onType,
  ...fieldProps
}: ComboboxProps) {
  const { t } = useTexts('common')
  const field = useRef<HTMLInputElement>(null)
  const [lastTyped, setTyped] = useState<string | null>(null)

  // A custom value that was changed from outside replaces the typed text.
  const typed = allowCustom && lastTyped !== value ? null : lastTyped
  const chosen = options.find((option) => option.value === value)
  const text = typed ?? chosen?.displayLabel ?? chosen?.label ?? value

  const matchesSearch = createTextFilter(typed ?? '')
  const matching = filtered ? options : options.filter(({ value, label, alias }) => matchesSearch(value, label, alias))
  const custom = (typed ?? value).trim()
  const offersCustom =
    allowCustom && custom !== '' && !options.some((one) => one.value === custom || one.label === custom)
  const rendered = matching.slice(0, MAX_RENDERED)
  const entries = offersCustom
    ? [...rendered, { value: custom, label: `${customLabel ?? t('useCustomModel')} ${custom}` }]
    : rendered

  const hasList = options.length > 0 || !!filtered
  const { isOpen, open, handleKey, inputProps, list } = useListbox({
    field,
    count: entries.length,
    areOld,
    current: entries.findIndex((one) => one.value === value),
    isFilled: hasList && (entries.length > 0 || !!emptyText),
    onChoose(index) {
      const next = entries[index]?.value ?? ''
      onChange(next)
      onSelect?.(next)
    },
    onClose: () => setTyped(null),
  })

  return (
    <div className="relative w-full min-w-0">
      <Input
        {...fieldProps}
        {...inputProps}
        ref={field}
        disabled={disabled}
        placeholder={placeholder}
        value={text}
        className={cn(hasList && 'pr-8', fieldProps.className)}
        onClick={({ currentTarget }) => {
          if (!isOpen) open()
          // Selects the label of the chosen option, so that typing replaces it.
          if (!allowCustom && typed === null) currentTarget.select()
        }}
        onKeyDown={handleKey}
        onChange={(event) => {
          const next = event.target.value
          setTyped(next)
          // If only options are allowed, Enter chooses the first match.
          open(allowCustom || !next.trim() ? -1 : 0)
          onType?.(next)
          if (allowCustom) onChange(next)
        }}
      />
      {hasList && (
        <ChevronDown
          aria-hidden
          className={cn(
            'pointer-events-none absolute top-1/2 right-2 size-4 -translate-y-1/2 text-muted-foreground',
            disabled && 'opacity-60',
          )}
        />
      )}
      {isOpen && (
        <Listbox list={list} label={fieldProps['aria-label'] ?? placeholder ?? t('showOptions')}>
          {entries.length === 0 && <Note>{emptyText}</Note>}
          {entries.map((entry, index) => (
            <ListboxOption
              key={entry.value}
              list={list}
              index={index}
              isCurrent={entry === chosen}
              className="relative pr-8"
            >
              <span className="wrap-anywhere min-w-0">{entry.label}</span>
              {entry === chosen && <Check aria-hidden className="absolute right-2 text-brand" />}
            </ListboxOption>
          ))}
          {matching.length > MAX_RENDERED && <Note>{t('part.first', { count: MAX_RENDERED })}</Note>}
        </Listbox>
      )}
    </div>
  )
}

/** Users find further options by typing. */
const MAX_RENDERED = 500

function Note({ children }: { children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/useFocusableInteractive: a listbox may only contain options, so the note has to be one
    <div role="option" aria-selected={false} aria-disabled className="px-2 py-1.5 text-muted-foreground text-sm">
      {children}
    </div>
  )
}
