import { expect, type Page } from '@playwright/test'

/** Records what the live regions of all pages announce to screen readers. Call it before opening a page. */
export async function recordAnnouncements(page: Page) {
  await page.addInitScript(() => {
    const announcements: string[] = []
    Object.assign(window, { announcements })
    const regionOf = (node: Node) =>
      (node instanceof Element ? node : node.parentElement)?.closest('[aria-live], [role=status], [role=alert]')
    new MutationObserver((changes) => {
      for (const { target, type, addedNodes } of changes)
        for (const node of type === 'childList' ? addedNodes : [target]) {
          const region = regionOf(node)
          if (region && region.ariaLive !== 'off' && node.textContent) announcements.push(node.textContent)
        }
    }).observe(document, { subtree: true, childList: true, characterData: true })
  })
  const readAnnouncements = () => page.evaluate(() => (window as unknown as { announcements: string[] }).announcements)
  return {
    readAnnouncements,
    /** Waits until a matching text has been announced. */
    expectAnnounced: (text: string | RegExp) =>
      expect.poll(readAnnouncements, { timeout: 15_000 }).toContainEqual(expect.stringMatching(text)),
  }
}
