import { expect, type Page } from '@playwright/test'

/** Records what the live regions of all pages announce to screen readers. Call it before opening a page. */
export async function recordAnnouncements(page: Page) {
  await page.addInitScript(() => {
    const heard: string[] = []
    Object.assign(window, { heard })
    const regionOf = (node: Node) =>
      (node instanceof Element ? node : node.parentElement)?.closest('[aria-live], [role=status], [role=alert]')
    new MutationObserver((changes) => {
      for (const { target, type, addedNodes } of changes)
        for (const node of type === 'childList' ? addedNodes : [target]) {
          const region = regionOf(node)
          if (region && region.ariaLive !== 'off' && node.textContent) heard.push(node.textContent)
        }
    }).observe(document, { subtree: true, childList: true, characterData: true })
  })
  const heard = () => page.evaluate(() => (window as unknown as { heard: string[] }).heard)
  return {
    heard,
    /** Waits until a matching text has been announced. */
    expectAnnounced: (text: string | RegExp) =>
      expect.poll(heard, { timeout: 15_000 }).toContainEqual(expect.stringMatching(text)),
  }
}
