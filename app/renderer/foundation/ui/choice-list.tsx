/**
 * The lists of `Combobox` and `SuggestionField`. They are made by hand, since the library's own combobox tells nothing
 * of a word until its input method has ended it, so that "Nguyễn" would find nobody while it is written, and hides the
 * page around it from screen readers as long as the list is open.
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
import { useFieldVisit } from '@/foundation/hooks/use-field-visit'
import { usePortalDropdownClose } from '@/foundation/hooks/use-portal-dropdown-close'
import { cn } from './cn'
import { FoundChoices } from './found-choices'
import { LAYER_BOX, LAYER_ITEM } from './layer'

interface ChoiceListOptions {
  /** What the list lies under, as wide as it. */
  field: RefObject<HTMLElement | null>
  count: number
  /** Where the current choice stands, from which the arrow keys go on; -1 for none. */
  current: number
  /** Whether there is something to show: choices or a note in their place. */
  isFilled: boolean
  /** The choices were found for a former text, and others are on their way. */
  areOld?: boolean
  onChoose: (index: number) => void
  /** For fields that take several choices. */
  staysOpen?: boolean
  onClose?: () => void
  /** Told when the user has left the field, not only closed its list. */
  onLeave?: () => void
}

/**
 * A list of choices under a text input, which keeps the focus: the list opens when the user comes to the input and
 * closes when the user turns elsewhere; arrow keys mark a choice and Enter takes it. The input gets `inputProps` and
 * asks `handleKey` first; `ChoiceList` and `Choice` draw the rest.
 */
export function useChoiceList(options: ChoiceListOptions) {
  const { field, count, current, isFilled, areOld = false, onChoose, staysOpen = false, onClose, onLeave } = options
  const id = useId()
  const layer = useRef<HTMLDivElement>(null)
  const [isWanted, setWanted] = useState(false)
  const [lastMarked, setMarked] = useState(-1)
  const isOpen = isWanted && isFilled
  const meant = isOpen && lastMarked < count ? lastMarked : -1
  const marked = areOld ? -1 : meant

  function open(mark = -1) {
    setWanted(true)
    setMarked(mark)
  }

  function close() {
    setWanted(false)
    onClose?.()
  }

  function choose(index: number) {
    onChoose(index)
    if (staysOpen) setMarked(-1)
    else close()
  }

  /** Whether the key was one for the list. Escape only closes it, and the field may have a use for it as well. */
  function handleKey(event: KeyboardEvent): boolean {
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault()
      if (!isOpen) open()
      else move(event.key === 'ArrowDown' ? 1 : -1)
      return true
    }
    if (event.key === 'Enter' && meant >= 0) {
      event.preventDefault()
      // Whoever asked for a choice doesn't mean the typed text, though nothing is there yet.
      if (marked >= 0) {
        onChoose(marked)
        close()
      }
      return true
    }
    if (event.key === 'Escape' && isOpen) {
      // The dialog around the field stays open.
      event.stopPropagation()
      close()
    }
    return false
  }

  function move(step: 1 | -1) {
    // Of those that come.
    if (areOld) return setMarked(0)
    const start = marked === -1 ? current : marked
    const next = start === -1 && step === -1 ? count - 1 : (start + step + count) % count
    setMarked(next)
    layer.current?.querySelectorAll('[role=option]')[next]?.scrollIntoView({ block: 'nearest' })
  }

  usePortalDropdownClose({ open: isOpen, onClose: close, ignore: [field, layer], closeOnEscape: false })
  const visit = useFieldVisit(
    () => isWanted || open(),
    (isHidden) => {
      close()
      if (!isHidden) onLeave?.()
    },
  )

  return {
    isOpen,
    /** Also after typing, with the choice to mark. */
    open,
    close,
    handleKey,
    inputProps: {
      ...visit,
      role: 'combobox',
      'aria-expanded': isOpen,
      'aria-controls': isOpen ? id : undefined,
      'aria-autocomplete': 'list',
      'aria-activedescendant': marked >= 0 ? `${id}-${marked}` : undefined,
      autoComplete: 'off',
      spellCheck: false,
    } as const,
    list: { id, layer, field, areOld, marked, mark: setMarked, choose },
  }
}

type List = ReturnType<typeof useChoiceList>['list']

const GAP = 4
const ROOM_WANTED = 256

/**
 * The list lies in the browser's top layer: nothing clips or covers it, and yet it stays inside its dialog, which
 * thus doesn't take a click on it for one outside.
 */
export function ChoiceList({ list, label, children }: { list: List; label: string; children: ReactNode }) {
  const { id, layer, field } = list
  useLayoutEffect(() => layer.current?.showPopover?.(), [layer])

  const place = useEffectEvent(() => {
    if (layer.current && field.current) placeUnder(field.current.getBoundingClientRect(), layer.current)
  })

  // After every change, since the field may have moved: a message above it came or went.
  useLayoutEffect(() => place())

  // Once the list has its height: before, there is nothing to scroll.
  useLayoutEffect(() => {
    layer.current?.querySelector('[aria-selected=true]')?.scrollIntoView({ block: 'nearest' })
  }, [layer])

  // And when a dialog that opens with its first field in use has grown to its size, or a phone shows its keyboard.
  useEffect(() => {
    const listeners = new AbortController()
    document.addEventListener('transitionend', () => place(), { signal: listeners.signal })
    window.visualViewport?.addEventListener('resize', () => place(), { signal: listeners.signal })
    return () => listeners.abort()
  }, [])

  return (
    <div
      id={id}
      ref={layer}
      popover="manual"
      role="listbox"
      aria-label={label}
      // A box that scrolls is a stop for the Tab key unless told otherwise.
      tabIndex={-1}
      // Older browsers know no popovers, and would draw it below what is pinned.
      className={cn(LAYER_BOX, 'fixed inset-auto z-50 m-0 overflow-y-auto overscroll-contain p-1')}
      onMouseDown={(event) => event.preventDefault()}
    >
      <FoundChoices areOld={list.areOld}>{children}</FoundChoices>
    </div>
  )
}

interface ChoiceProps {
  list: List
  index: number
  isCurrent: boolean
  className?: string
  children: ReactNode
}

export function Choice({ list, index, isCurrent, className, children }: ChoiceProps) {
  return (
    // biome-ignore lint/a11y/useFocusableInteractive: the focus stays in the input, which names the marked choice
    // biome-ignore lint/a11y/useKeyWithClickEvents: the input handles the keys
    <div
      id={`${list.id}-${index}`}
      role="option"
      aria-selected={isCurrent}
      data-highlighted={index === list.marked || undefined}
      className={cn(LAYER_ITEM, className)}
      onPointerMove={() => list.mark(index)}
      onClick={(event) => {
        event.stopPropagation()
        list.choose(index)
      }}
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
