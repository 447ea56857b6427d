import {
  createContext,
  type FocusEvent,
  type PointerEvent,
  type ReactNode,
  use,
  useEffect,
  useRef,
  useState,
} from 'react'
import { Tooltip, TooltipContent } from './tooltip'

interface Hint {
  anchor: Element
  tip: ReactNode
}

const ShowHint = createContext<(hint?: Hint) => void>(() => {})

/**
 * One tooltip for a table of hundreds of cells, each of which may have a text of its own: a `Tooltip` for each would
 * make every filter a hitch.
 */
export function HintLayer({ delay = 200, children }: { delay?: number; children: ReactNode }) {
  const [hint, setHint] = useState<Hint>()
  const [isOpen, setOpen] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  function show(next?: Hint) {
    clearTimeout(timer.current)
    if (!next) return setOpen(false)
    timer.current = setTimeout(() => {
      setHint(next)
      setOpen(true)
    }, delay)
  }

  return (
    <ShowHint value={show}>
      {children}
      {/* Its text stays while it fades. */}
      <Tooltip open={isOpen} onOpenChange={setOpen}>
        {hint && <TooltipContent anchor={hint.anchor}>{hint.tip}</TooltipContent>}
      </Tooltip>
    </ShowHint>
  )
}

/** Gives what an element under a `HintLayer` needs to show a tip: `<Badge {...hint(<Prices of={variants} />)}>`. */
export function useHint() {
  const show = use(ShowHint)
  return (tip: ReactNode) => ({
    onPointerEnter: ({ currentTarget, pointerType }: PointerEvent) =>
      pointerType === 'mouse' && show({ anchor: currentTarget, tip }),
    onPointerLeave: () => show(),
    onPointerDown: () => show(),
    onFocus: ({ currentTarget }: FocusEvent) =>
      currentTarget.matches(':focus-visible') && show({ anchor: currentTarget, tip }),
    onBlur: () => show(),
  })
}
