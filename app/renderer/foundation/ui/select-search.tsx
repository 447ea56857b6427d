import { Popover as Headless } from '@base-ui/react/popover'
import { Check } from 'lucide-react'
import { isValidElement, type KeyboardEvent, type ReactNode, type RefObject, useRef, useState } from 'react'
import { createTextFilter } from '@/foundation/format/text-search'
import { useTexts } from '@/foundation/texts/use-texts'
import { AsyncOptions } from './async-options'
import { cn } from './cn'
import { Input } from './input'
import { POPUP_BOX, POPUP_ITEM } from './popup-styles'
import { useRestoreFocus } from './restore-focus'
import { MAX_WITHOUT_SEARCH } from './searchable-options'

export interface SelectOption {
  value: string
  label: ReactNode
  disabled?: boolean
}

/** For options that are searched on the server: `options` are its results. */
export interface ServerSearch {
  /** Called with the typed text, and with an empty one when the list closes. */
  onSearch: (text: string) => void
  /** The options belong to a previous search text. */
  isOld: boolean
  /** The number of results, if the server may have more. */
  truncatedAt?: number
}

interface SelectSearchProps {
  id: string
  trigger: RefObject<HTMLElement | null>
  options: readonly SelectOption[]
  value: string | null
  onChoose: (value: string) => void
  onClose: () => void
  serverSearch?: ServerSearch
}

/** Replaces the menu of a `Select` with many options. */
export function SelectSearch({ trigger, ...list }: SelectSearchProps) {
  function onClose() {
    list.serverSearch?.onSearch('')
    list.onClose()
  }
  return (
    <Headless.Root
      open
      onOpenChange={(_, { reason, event, cancel }) => {
        // A click on the trigger closes the list already.
        if (reason === 'outside-press' && trigger.current?.contains(event.target as Node)) cancel()
        else onClose()
      }}
    >
      <Headless.Portal>
        <Headless.Positioner anchor={trigger} align="start" sideOffset={4} className="z-50">
          <SearchPopup trigger={trigger} {...list} onClose={onClose} />
        </Headless.Positioner>
      </Headless.Portal>
    </Headless.Root>
  )
}

function SearchPopup({ id, trigger, options, value, onChoose, onClose, serverSearch }: SelectSearchProps) {
  const { t } = useTexts('common')
  const input = useRef<HTMLInputElement>(null)
  const box = useRef<HTMLDivElement>(null)
  const [text, setText] = useState('')
  const [highlighted, setHighlighted] = useState(-1)
  const matchesSearch = createTextFilter(text)
  // The server has matched its results. But the chosen option and the empty one are always in the list, so they are
  // filtered here.
  const isServerResult = (option: SelectOption) => serverSearch && option.value.trim() && option.value !== value
  const matching = options.filter((one) => isServerResult(one) || matchesSearch(textOf(one.label)))
  const chosen = matching.find((option) => option.value === value)
  // The chosen option is listed first until the user searches.
  const others = text.trim() || !chosen ? matching : [chosen, ...matching.filter((option) => option !== chosen)]
  const shown = others.slice(0, MAX_WITHOUT_SEARCH)
  const truncatedAt = serverSearch ? serverSearch.truncatedAt : matching.length > shown.length && shown.length

  function choose(option: SelectOption | undefined) {
    if (!option || option.disabled) return
    onClose()
    onChoose(option.value)
  }

  function handleKey(event: KeyboardEvent) {
    const last = shown.length - 1
    if (event.key === 'Tab') {
      // The browser then moves the focus on from the trigger.
      trigger.current?.focus()
      return onClose()
    }
    if (event.key === 'Enter') {
      if (!serverSearch?.isOld) choose(shown[highlighted])
    } else if (event.key === 'ArrowDown') highlight(highlighted < last ? highlighted + 1 : 0)
    else if (event.key === 'ArrowUp') highlight(highlighted > 0 ? highlighted - 1 : last)
    else return
    event.preventDefault()
  }

  function highlight(index: number) {
    setHighlighted(index)
    box.current?.querySelectorAll('[role=option]')[index]?.scrollIntoView({ block: 'nearest' })
  }

  return (
    <Headless.Popup
      id={id}
      ref={useRestoreFocus()}
      initialFocus={input}
      finalFocus={false}
      aria-labelledby={trigger.current?.id}
      className={cn(
        POPUP_BOX,
        'flex max-h-[min(var(--available-height),22rem)] w-(--anchor-width) min-w-64 max-w-(--available-width) origin-(--transform-origin) flex-col outline-none',
      )}
    >
      <Input
        ref={input}
        type="search"
        role="combobox"
        aria-label={t('searchPlaceholder')}
        aria-expanded
        aria-controls={`${id}-list`}
        aria-autocomplete="list"
        aria-activedescendant={highlighted >= 0 ? `${id}-${highlighted}` : undefined}
        autoComplete="off"
        spellCheck={false}
        placeholder={t('searchPlaceholder')}
        value={text}
        onChange={(event) => {
          setText(event.target.value)
          serverSearch?.onSearch(event.target.value.trim())
          // Enter chooses the first match.
          setHighlighted(event.target.value.trim() ? 0 : -1)
          box.current?.scrollTo(0, 0)
        }}
        onKeyDown={handleKey}
        className="m-1 w-auto shrink-0"
      />
      <div
        ref={box}
        id={`${id}-list`}
        role="listbox"
        tabIndex={-1}
        className="min-h-0 overflow-y-auto overscroll-contain p-1 pt-0"
      >
        <AsyncOptions areOld={!!serverSearch?.isOld && matching.length > 0}>
          {shown.map((option, index) => (
            // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the input, which refers to the highlighted option
            // biome-ignore lint/a11y/useKeyWithClickEvents: the input handles the keys
            <div
              key={option.value}
              id={`${id}-${index}`}
              role="option"
              aria-selected={option === chosen}
              aria-disabled={option.disabled}
              data-disabled={option.disabled || undefined}
              data-highlighted={index === highlighted || undefined}
              className={cn(POPUP_ITEM, 'relative pr-8')}
              onPointerMove={() => setHighlighted(index)}
              onClick={() => choose(option)}
            >
              <span className="wrap-anywhere flex min-w-0 items-center gap-2">{option.label}</span>
              {option === chosen && <Check aria-hidden className="absolute right-2 text-brand" />}
            </div>
          ))}
        </AsyncOptions>
      </div>
      <p role="status" className="shrink-0 px-3 pb-2 text-muted-foreground text-xs empty:hidden">
        {matching.length === 0 && t(serverSearch?.isOld ? 'loading' : 'noMatch')}
        {!!truncatedAt && t('part.first', { count: truncatedAt })}
      </p>
    </Headless.Popup>
  )
}

function textOf(label: ReactNode): string {
  if (typeof label === 'string' || typeof label === 'number') return String(label)
  if (Array.isArray(label)) return label.map(textOf).join(' ')
  return isValidElement<{ children?: ReactNode }>(label) ? textOf(label.props.children) : ''
}
