import { type FocusEvent, type PointerEvent, type ReactNode, useState } from 'react'
import { createPortal } from 'react-dom'

/**
 * A tooltip with the name of an icon in the collapsed sidebar. The code of `Tooltip` is too heavy for the first load.
 */
export function SidebarTooltip({ text, children }: { text: string; children: ReactNode }) {
  const [top, setTop] = useState<number>()
  const show = ({ currentTarget }: PointerEvent | FocusEvent) => {
    const box = currentTarget.getBoundingClientRect()
    setTop(box.top + box.height / 2)
  }
  const hide = () => setTop(undefined)
  // Touch fires these events too, but nothing would hide the tooltip afterwards.
  const showToPointer = (event: PointerEvent) => event.pointerType !== 'touch' && show(event)
  const showToKeyboard = (event: FocusEvent) => event.target.matches(':focus-visible') && show(event)
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only repeats the name that the link within already has
    <div onPointerEnter={showToPointer} onPointerLeave={hide} onFocus={showToKeyboard} onBlur={hide}>
      {children}
      {top !== undefined &&
        createPortal(
          <div
            aria-hidden
            style={{ top }}
            className="pointer-events-none fixed left-14 z-50 -translate-y-1/2 whitespace-nowrap rounded-md bg-foreground px-2 py-1 text-background text-xs shadow-md"
          >
            {text}
          </div>,
          document.body,
        )}
    </div>
  )
}
