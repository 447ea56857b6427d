import { Check, ChevronDown } from 'lucide-react'
import {
  type ComponentProps,
  type KeyboardEvent,
  type RefObject,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { useFieldVisit } from '@/foundation/hooks/use-field-visit'
import { usePortalDropdownClose } from '@/foundation/hooks/use-portal-dropdown-close'
import { useTexts } from '@/foundation/texts/use-texts'
import { cn } from './cn'
import { Input } from './input'
import { LAYER_BOX, LAYER_ITEM } from './layer'

export interface ComboboxOption {
  value: string
  label: string
  /** What the field shows for a chosen option, when that is shorter than its line in the list. */
  displayLabel?: string
}

type FieldProps = Pick<
  ComponentProps<'input'>,
  'id' | 'name' | 'className' | 'autoFocus' | 'aria-label' | 'aria-labelledby' | 'aria-describedby' | 'aria-invalid'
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
  /** The options already are what was searched for. */
  filtered?: boolean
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
  onType,
  ...fieldProps
}: ComboboxProps) {
  const { t } = useTexts('common')
  const listId = useId()
  const field = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)
  const [wanted, setWanted] = useState(false)
  const [highlighted, setHighlighted] = useState(-1)
  const [lastTyped, setTyped] = useState<string | null>(null)

  // A free value that changed from outside wins over what was typed.
  const typed = allowCustom && lastTyped !== value ? null : lastTyped
  const chosen = options.find((option) => option.value === value)
  const text = typed ?? chosen?.displayLabel ?? chosen?.label ?? value

  const matching = typed === null || filtered ? options : options.filter((option) => matches(option, typed))
  const custom = (typed ?? value).trim()
  const offersCustom =
    allowCustom && custom !== '' && !options.some((one) => one.value === custom || one.label === custom)
  const entries = offersCustom
    ? [...matching, { value: custom, label: `${customLabel ?? t('useCustomModel')} ${custom}` }]
    : matching
  const open = wanted && options.length > 0 && (entries.length > 0 || !!emptyText)

  function openList() {
    if (disabled || wanted) return
    setWanted(true)
    setHighlighted(-1)
  }

  function close() {
    setWanted(false)
    setTyped(null)
  }

  function choose(entry: ComboboxOption) {
    onChange(entry.value)
    onSelect?.(entry.value)
    close()
  }

  function highlight(index: number) {
    setHighlighted(index)
    list.current?.querySelectorAll('[role=option]')[index]?.scrollIntoView({ block: 'nearest' })
  }

  function handleKey(event: KeyboardEvent) {
    // An Enter or arrow that still belongs to an input method is none of ours.
    if (event.nativeEvent.isComposing) return
    const entry = open ? entries[highlighted] : undefined
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault()
      if (!open) return openList()
      const step = event.key === 'ArrowDown' ? 1 : -1
      const start = highlighted === -1 ? entries.findIndex((one) => one.value === value) : highlighted
      highlight(start === -1 && step === -1 ? entries.length - 1 : (start + step + entries.length) % entries.length)
    } else if (event.key === 'Enter' && entry) {
      event.preventDefault()
      choose(entry)
    } else if (event.key === 'Escape' && open) {
      // The dialog around the field stays open.
      event.stopPropagation()
      close()
    }
  }

  const visit = useFieldVisit(openList, close)
  usePortalDropdownClose({ open, onClose: close, ignore: [field, list], closeOnEscape: false })

  return (
    <div className="relative w-full min-w-0">
      <Input
        {...fieldProps}
        ref={field}
        role="combobox"
        aria-expanded={open}
        aria-controls={open ? listId : undefined}
        aria-autocomplete="list"
        aria-activedescendant={open && entries[highlighted] ? `${listId}-${highlighted}` : undefined}
        autoComplete="off"
        spellCheck={false}
        disabled={disabled}
        placeholder={placeholder}
        value={text}
        className={cn(options.length > 0 && 'pr-8', fieldProps.className)}
        {...visit}
        onClick={openList}
        onKeyDown={handleKey}
        onChange={(event) => {
          const next = event.target.value
          setTyped(next)
          setWanted(true)
          // Where only options count, Enter takes the first match.
          setHighlighted(allowCustom || !next.trim() ? -1 : 0)
          onType?.(next)
          if (allowCustom) onChange(next)
        }}
      />
      {options.length > 0 && (
        <ChevronDown
          aria-hidden
          className={cn(
            'pointer-events-none absolute top-1/2 right-2 size-4 -translate-y-1/2 text-muted-foreground',
            disabled && 'opacity-60',
          )}
        />
      )}
      {open && (
        <FloatingList
          id={listId}
          ref={list}
          field={field}
          label={fieldProps['aria-label'] ?? placeholder ?? t('showOptions')}
        >
          {entries.length === 0 && (
            // biome-ignore lint/a11y/useFocusableInteractive: a note in the place of options, which a list has to hold
            <div
              role="option"
              aria-selected={false}
              aria-disabled
              className="px-2 py-1.5 text-muted-foreground text-sm"
            >
              {emptyText}
            </div>
          )}
          {entries.map((entry, index) => (
            // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the field, which names the active option
            // biome-ignore lint/a11y/useKeyWithClickEvents: the field handles the keys
            <div
              key={entry.value}
              id={`${listId}-${index}`}
              role="option"
              aria-selected={entry === chosen}
              data-highlighted={index === highlighted || undefined}
              className={cn(LAYER_ITEM, 'relative pr-8')}
              onPointerMove={() => setHighlighted(index)}
              onClick={() => choose(entry)}
            >
              <span className="wrap-anywhere min-w-0">{entry.label}</span>
              {entry === chosen && <Check aria-hidden className="absolute right-2 text-brand" />}
            </div>
          ))}
        </FloatingList>
      )}
    </div>
  )
}

function matches(option: ComboboxOption, text: string) {
  const wanted = text.trim().toLowerCase()
  return option.value.toLowerCase().includes(wanted) || option.label.toLowerCase().includes(wanted)
}

interface FloatingListProps extends ComponentProps<'div'> {
  ref: RefObject<HTMLDivElement | null>
  /** What the list lies under, as wide as it. */
  field: RefObject<HTMLElement | null>
  label: string
}

const GAP = 4
const ROOM_WANTED = 256

/**
 * The list lies in the browser's top layer: nothing clips or covers it, and yet it stays inside its dialog, which
 * thus doesn't take a click on it for one outside.
 */
export function FloatingList({ ref, field, label, children, ...props }: FloatingListProps) {
  useLayoutEffect(() => ref.current?.showPopover?.(), [ref])

  const place = useEffectEvent(() => {
    if (ref.current && field.current) placeUnder(field.current.getBoundingClientRect(), ref.current)
  })

  // After every change, since the field may have moved: a message above it came or went.
  useLayoutEffect(() => place())

  // Once the list has its height: before, there is nothing to scroll.
  useLayoutEffect(() => {
    ref.current?.querySelector('[aria-selected=true]')?.scrollIntoView({ block: 'nearest' })
  }, [ref])

  // And when a dialog that opens with its first field in use has grown to its size, or a phone shows its keyboard.
  useEffect(() => {
    const listeners = new AbortController()
    document.addEventListener('transitionend', () => place(), { signal: listeners.signal })
    window.visualViewport?.addEventListener('resize', () => place(), { signal: listeners.signal })
    return () => listeners.abort()
  }, [])

  return (
    <div
      ref={ref}
      popover="manual"
      role="listbox"
      aria-label={label}
      className={cn(LAYER_BOX, 'fixed inset-auto m-0 overflow-y-auto overscroll-contain p-1')}
      onMouseDown={(event) => event.preventDefault()}
      {...props}
    >
      {children}
    </div>
  )
}

function placeUnder(field: DOMRect, list: HTMLElement) {
  // The visible part: a phone's keyboard covers the rest of the window.
  const { offsetTop = 0, height = window.innerHeight } = window.visualViewport ?? {}
  const below = offsetTop + height - field.bottom
  const above = field.top - offsetTop
  const opensAbove = below < ROOM_WANTED && above > ROOM_WANTED
  Object.assign(list.style, {
    left: `${field.left}px`,
    width: `${field.width}px`,
    top: opensAbove ? 'auto' : `${field.bottom + GAP}px`,
    bottom: opensAbove ? `${window.innerHeight - field.top + GAP}px` : 'auto',
    maxHeight: `min(18rem, ${(opensAbove ? above : below) - 2 * GAP}px)`,
  })
}
