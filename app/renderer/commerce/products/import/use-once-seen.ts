import { startTransition, useState } from 'react'

/**
 * Whether an element has come near the view yet. What costs much to draw waits for that, and stays from then on:
 *
 *   const [place, isSeen] = useOnceSeen()
 *   <div ref={place}>{isSeen && …}</div>
 */
export function useOnceSeen() {
  const [isSeen, setSeen] = useState(false)
  function watch(element: Element | null) {
    if (!element || isSeen) return
    const see = () => startTransition(() => setSeen(true))
    const observer = new IntersectionObserver((entries) => entries.some((one) => one.isIntersecting) && see(), {
      // A margin only counts at the frame that scrolls.
      root: element.closest('main'),
      rootMargin: '50%',
    })
    observer.observe(element)
    return () => observer.disconnect()
  }
  return [watch, isSeen] as const
}
