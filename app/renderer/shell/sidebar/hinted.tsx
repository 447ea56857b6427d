import { type FocusEvent, type PointerEvent, type ReactNode, useState } from 'react'
import { createPortal } from 'react-dom'

/** Shows the name of an icon beside it. The kit's tooltips would do, but their code is too heavy for the first load. */
export function Hinted({ text, children }: { text: string; children: ReactNode }) {
  const [place, setPlace] = useState<{ left: number; top: number }>()
  const show = ({ currentTarget }: PointerEvent | FocusEvent) => {
    const { right, top, height } = currentTarget.getBoundingClientRect()
    setPlace({ left: right + 8, top: top + height / 2 })
  }
  // A tap also points at the link and focuses it, and nothing would take the name away again.
  const showToPointer = (event: PointerEvent) => event.pointerType !== 'touch' && show(event)
  const showToKeyboard = (event: FocusEvent) => event.target.matches(':focus-visible') && show(event)
  const hide = () => setPlace(undefined)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only repeats the name that the link within already has
    <div onPointerEnter={showToPointer} onPointerLeave={hide} onFocus={showToKeyboard} onBlur={hide}>
      {children}
      {place &&
        createPortal(
          <div
            aria-hidden
            style={place}
            className="pointer-events-none fixed z-50 -translate-y-1/2 whitespace-nowrap rounded-md bg-foreground px-2 py-1 text-background text-xs shadow-md"
          >
            {text}
          </div>,
          document.body,
        )}
    </div>
  )
}
