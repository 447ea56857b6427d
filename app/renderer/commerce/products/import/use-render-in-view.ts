import { startTransition, useState } from 'react'

/**
 * Defers the rendering of expensive content until it is close to the visible area. From then on it stays rendered:
 *
 *   const [ref, isSeen] = useRenderInView()
 *   <div ref={ref}>{isSeen && …}</div>
 */
export function useRenderInView() {
  const [isSeen, setSeen] = useState(false)
  function watch(element: Element | null) {
    if (!element || isSeen) return
    const see = () => startTransition(() => setSeen(true))
    const observer = new IntersectionObserver((entries) => entries.some((one) => one.isIntersecting) && see(), {
      // `rootMargin` only has an effect if `root` is the element that scrolls.
      root: element.closest('main'),
      rootMargin: '50%',
    })
    observer.observe(element)
    return () => observer.disconnect()
  }
  return [watch, isSeen] as const
}
