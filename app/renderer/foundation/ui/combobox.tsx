import { Check, ChevronDown } from 'lucide-react'
import { type ComponentProps, type ReactNode, useRef, useState } from 'react'
import { searchTexts } from '@/foundation/format/same-text'
import { useTexts } from '@/foundation/texts/use-texts'
import { Choice, ChoiceList, useChoiceList } from './choice-list'
import { cn } from './cn'
import { Input } from './input'

export interface ComboboxOption {
  value: string
  label: string
  /** What the field shows for a chosen option, when that is shorter than its line in the list. */
  displayLabel?: string
  /** Further words by which people look for it. */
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
  /** Told a chosen value only, never typed text. */
  onSelect?: (value: string) => void
  options: ComboboxOption[]
  placeholder?: string
  /** Typed text is the value at once. Without it only an option can be chosen. */
  allowCustom?: boolean
  customLabel?: string
  emptyText?: string
  disabled?: boolean
  /** The options are what a search found, maybe nothing: typed text can be chosen then too. */
  filtered?: boolean
  /** They were found for a former text. */
  areOld?: boolean
  /** Told what stands in the field as it is typed, also where only an option can become the value. */
  onType?: (text: string) => void
}

/** A text field with a list of choices, which opens as long as there are any. */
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

  // A free value that changed from outside wins over what was typed.
  const typed = allowCustom && lastTyped !== value ? null : lastTyped
  const chosen = options.find((option) => option.value === value)
  const text = typed ?? chosen?.displayLabel ?? chosen?.label ?? value

  const isMeant = searchTexts(typed ?? '')
  const matching = filtered ? options : options.filter(({ value, label, alias }) => isMeant(value, label, alias))
  const custom = (typed ?? value).trim()
  const offersCustom =
    allowCustom && custom !== '' && !options.some((one) => one.value === custom || one.label === custom)
  const drawn = matching.slice(0, MOST_DRAWN)
  const entries = offersCustom
    ? [...drawn, { value: custom, label: `${customLabel ?? t('useCustomModel')} ${custom}` }]
    : drawn

  const { isOpen, open, handleKey, inputProps, list } = useChoiceList({
    field,
    count: entries.length,
    areOld,
    current: entries.findIndex((one) => one.value === value),
    isFilled: (options.length > 0 || !!filtered) && (entries.length > 0 || !!emptyText),
    onChoose(index) {
      const next = entries[index]?.value ?? ''
      onChange(next)
      onSelect?.(next)
    },
    onClose: () => setTyped(null),
  })

  const hasList = options.length > 0 || filtered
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
          // Who looks for another option types over the chosen one.
          if (!allowCustom && typed === null) currentTarget.select()
        }}
        onKeyDown={handleKey}
        onChange={(event) => {
          const next = event.target.value
          setTyped(next)
          // Where only options count, Enter takes the first match.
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
        <ChoiceList list={list} label={fieldProps['aria-label'] ?? placeholder ?? t('showOptions')}>
          {entries.length === 0 && <Note>{emptyText}</Note>}
          {entries.map((entry, index) => (
            <Choice key={entry.value} list={list} index={index} isCurrent={entry === chosen} className="relative pr-8">
              <span className="wrap-anywhere min-w-0">{entry.label}</span>
              {entry === chosen && <Check aria-hidden className="absolute right-2 text-brand" />}
            </Choice>
          ))}
          {matching.length > MOST_DRAWN && <Note>{t('part.first', { count: MOST_DRAWN })}</Note>}
        </ChoiceList>
      )}
    </div>
  )
}

/** The others are found by typing. */
const MOST_DRAWN = 500

function Note({ children }: { children: ReactNode }) {
  return (
    // biome-ignore lint/a11y/useFocusableInteractive: a note among options, which a list has to hold
    <div role="option" aria-selected={false} aria-disabled className="px-2 py-1.5 text-muted-foreground text-sm">
      {children}
    </div>
  )
}
