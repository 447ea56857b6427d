/**
 * The lists of `Combobox` and `SuggestionField`. The combobox of Base UI isn't used for two reasons: it reports no text
 * while an input method composes a word, so that "Nguyễn" would find nobody before the word is finished, and it hides
 * the rest of the page from screen readers while its list is open.
 */
import {
  type KeyboardEvent,
  type ReactNode,
  type RefObject,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { useFieldFocus } from '@/foundation/hooks/use-field-focus'
import { usePortalDropdownClose } from '@/foundation/hooks/use-portal-dropdown-close'
import { AsyncOptions } from './async-options'
import { cn } from './cn'
import { POPUP_BOX, POPUP_ITEM } from './popup-styles'

interface ListboxOptions {
  /** The element below which the list is placed. Both have the same width. */
  field: RefObject<HTMLElement | null>
  count: number
  /** The index of the selected option, where the arrow keys start; -1 for none. */
  current: number
  /** Whether there is anything to show: options, or a note in their place. */
  isFilled: boolean
  /** The options belong to a previous search text, and new ones are loading. */
  areOld?: boolean
  onChoose: (index: number) => void
  /** For fields that accept several options. */
  staysOpen?: boolean
  onClose?: () => void
  /** Called when the user leaves the field, but not when only the list closes. */
  onLeave?: () => void
}

/**
 * A list of options below a text input. It opens when the input gets the focus and closes when the user clicks
 * elsewhere. The focus stays in the input: arrow keys highlight an option, and Enter chooses it.
 *
 * Spread `inputProps` over the input, call `handleKey` first in its `onKeyDown`, and render a `Listbox` with
 * `ListboxOption`s while `isOpen` is true.
 */
export function useListbox(options: ListboxOptions) {
  const { field, count, current, isFilled, areOld = false, onChoose, staysOpen = false, onClose, onLeave } = options
  const id = useId()
  const popup = useRef<HTMLDivElement>(null)
  const [isWanted, setWanted] = useState(false)
  const [lastHighlighted, setLastHighlighted] = useState(-1)
  const isOpen = isWanted && isFilled
  const requested = isOpen && lastHighlighted < count ? lastHighlighted : -1
  // While new options are loading, none of them can be chosen yet.
  const highlighted = areOld ? -1 : requested

  function open(index = -1) {
    setWanted(true)
    setLastHighlighted(index)
  }

  function close() {
    setWanted(false)
    onClose?.()
  }

  function choose(index: number) {
    onChoose(index)
    if (staysOpen) setLastHighlighted(-1)
    else close()
  }

  /**
   * Returns whether the list has handled the key. Escape closes the list, but returns false, so that the field can
   * react too.
   */
  function handleKey(event: KeyboardEvent): boolean {
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault()
      if (!isOpen) open()
      else move(event.key === 'ArrowDown' ? 1 : -1)
      return true
    }
    if (event.key === 'Enter' && requested >= 0) {
      event.preventDefault()
      // The user wants an option, not the typed text, even if the new options are still loading.
      if (highlighted >= 0) {
        onChoose(highlighted)
        close()
      }
      return true
    }
    if (event.key === 'Escape' && isOpen) {
      // Otherwise the dialog around the field would close too.
      event.stopPropagation()
      close()
    }
    return false
  }

  function move(step: 1 | -1) {
    // Highlights the first of the options that are still loading.
    if (areOld) return setLastHighlighted(0)
    const start = highlighted === -1 ? current : highlighted
    const next = start === -1 && step === -1 ? count - 1 : (start + step + count) % count
    setLastHighlighted(next)
    popup.current?.querySelectorAll('[role=option]')[next]?.scrollIntoView({ block: 'nearest' })
  }

  usePortalDropdownClose({ open: isOpen, onClose: close, ignore: [field, popup], closeOnEscape: false })
  const focusHandlers = useFieldFocus(
    () => isWanted || open(),
    (isHidden) => {
      close()
      if (!isHidden) onLeave?.()
    },
  )

  return {
    isOpen,
    /** Can also be called after typing, with the index of the option to highlight. */
    open,
    close,
    handleKey,
    inputProps: {
      ...focusHandlers,
      role: 'combobox',
      'aria-expanded': isOpen,
      'aria-controls': isOpen ? id : undefined,
      'aria-autocomplete': 'list',
      'aria-activedescendant': highlighted >= 0 ? `${id}-${highlighted}` : undefined,
      autoComplete: 'off',
      spellCheck: false,
    } as const,
    list: { id, popup, field, areOld, highlighted, highlight: setLastHighlighted, choose },
  }
}

type List = ReturnType<typeof useListbox>['list']

const GAP = 4
const PREFERRED_HEIGHT = 256

/**
 * The `popover` attribute shows the list above everything else without clipping it. Unlike with a portal, the list
 * stays inside the DOM of its dialog, which therefore doesn't take a click on it for a click outside.
 */
export function Listbox({ list, label, children }: { list: List; label: string; children: ReactNode }) {
  const { id, popup, field } = list
  useLayoutEffect(() => popup.current?.showPopover?.(), [popup])

  const updatePosition = useEffectEvent(() => {
    if (popup.current && field.current) positionBelow(field.current, popup.current)
  })

  // On every render, because the field may have moved, for example below a new error message.
  useLayoutEffect(() => updatePosition())

  // After the list has its height. Before that it can't scroll.
  useLayoutEffect(() => {
    popup.current?.querySelector('[aria-selected=true]')?.scrollIntoView({ block: 'nearest' })
  }, [popup])

  // The field also moves while its dialog opens, and when a phone shows its keyboard.
  useEffect(() => {
    const listeners = new AbortController()
    document.addEventListener('transitionend', () => updatePosition(), { signal: listeners.signal })
    window.visualViewport?.addEventListener('resize', () => updatePosition(), { signal: listeners.signal })
    return () => listeners.abort()
  }, [])

  return (
    <div
      id={id}
      ref={popup}
      popover="manual"
      role="listbox"
      aria-label={label}
      // Otherwise browsers add a scrollable element to the tab order.
      tabIndex={-1}
      // The `z-index` is for older browsers without popovers, where sticky elements would cover the list.
      className={cn(POPUP_BOX, 'fixed inset-auto z-50 m-0 overflow-y-auto overscroll-contain p-1')}
      onMouseDown={(event) => event.preventDefault()}
    >
      <AsyncOptions areOld={list.areOld}>{children}</AsyncOptions>
    </div>
  )
}

interface ListboxOptionProps {
  list: List
  index: number
  isCurrent: boolean
  className?: string
  children: ReactNode
}

export function ListboxOption({ list, index, isCurrent, className, children }: ListboxOptionProps) {
  return (
    // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the input, which refers to the highlighted option
    // biome-ignore lint/a11y/useKeyWithClickEvents: the input handles the keys
    <div
      id={`${list.id}-${index}`}
      role="option"
      aria-selected={isCurrent}
      data-highlighted={index === list.highlighted || undefined}
      className={cn(POPUP_ITEM, className)}
      onPointerMove={() => list.highlight(index)}
      onClick={(event) => {
        event.stopPropagation()
        list.choose(index)
      }}
    >
      {children}
    </div>
  )
}

function positionBelow(element: HTMLElement, list: HTMLElement) {
  const field = element.getBoundingClientRect()
  // The visible area: a phone's keyboard covers the rest of the window.
  const { offsetTop = 0, height = window.innerHeight } = window.visualViewport ?? {}
  const below = offsetTop + height - field.bottom
  const above = field.top - offsetTop
  // If possible, the list doesn't cover the page's save button. The bar of a hidden tab has no position.
  const saveBar = element.closest('main')?.querySelector('[data-pinned=bottom]')?.getBoundingClientRect()
  const free = Math.min(below, (saveBar?.top || Infinity) - field.bottom)
  const opensAbove = free < PREFERRED_HEIGHT && above > PREFERRED_HEIGHT
  Object.assign(list.style, {
    left: `${field.left}px`,
    width: `${field.width}px`,
    top: opensAbove ? 'auto' : `${field.bottom + GAP}px`,
    bottom: opensAbove ? `${window.innerHeight - field.top + GAP}px` : 'auto',
    maxHeight: `min(18rem, ${(opensAbove ? above : below) - 2 * GAP}px)`,
  })
}
