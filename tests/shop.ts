import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from '@playwright/test'
import { channels } from '../backend/areas/channels'
import { chat } from '../backend/areas/chat'
import { webchat } from '../backend/areas/webchat'
import { LOTUS_WEBSITE } from '../backend/samples/channels'
import type { LocalBackend } from '../backend/server'
import { browserOptions } from '../scripts/chromium.mjs'
import { test as base, expect } from './app'

export interface Shop {
  /** A plain HTTP site, on which browsers don't offer Web Locks and parts of Web Crypto. */
  url: string
  /** The same pages in a secure context. */
  secureUrl: string
  html: string
  headers: Record<string, string>
}

export const PAGE = '<!doctype html><html lang="en"><title>Beans</title><h1>Beans</h1>'

/** A customer's site on its own origin, which the channel allows. */
export const test = base.extend<{ shop: Shop }>({
  signedInAs: null,
  launchOptions: [browserOptions('--host-resolver-rules=MAP shop.example 127.0.0.1'), { scope: 'worker' }],
  shop: async ({ backend }, use) => {
    const snippet = `<script src="${backend.url}/webchat-loader.js" data-channel="${LOTUS_WEBSITE}" data-lang="en" defer></script>`
    const shop: Shop = { url: '', secureUrl: '', html: `${PAGE}${snippet}`, headers: {} }
    const server = createServer((_, response) => {
      response.writeHead(200, { 'content-type': 'text/html; charset=utf-8', ...shop.headers }).end(shop.html)
    })
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
    const { port } = server.address() as AddressInfo
    shop.url = `http://shop.example:${port}`
    shop.secureUrl = `http://localhost:${port}`
    allowOrigins(backend, shop.url, shop.secureUrl)
    backend.stateOf(chat).pace = 0
    const { settings } = backend.stateOf(webchat)
    Object.assign(settings, { poll_interval_seconds: 0.3, reconnect_delay_seconds: 0.3, request_timeout_seconds: 5 })
    await use(shop)
    server.closeAllConnections()
    server.close()
  },
})

/** Sets the websites on which the channel's chat may be embedded. */
export function allowOrigins(backend: LocalBackend, ...origins: string[]) {
  const channel = backend.stateOf(channels).channels.find(({ instance }) => instance.id === LOTUS_WEBSITE)
  if (channel) channel.instance.config = { ...channel.instance.config, allowed_origins: origins }
}

/** Locators and actions for the chat widget on a page. */
export function widgetOn(page: Page) {
  const frame = page.frameLocator('tavelmir-webchat iframe')
  const widget = {
    panel: page.locator('tavelmir-webchat iframe'),
    launcher: page.getByRole('button', { name: /customer support chat|Minimize chat/ }),
    frame,
    field: frame.getByLabel('Type a message'),
    status: frame.getByRole('status'),
    /** The messages of the conversation, in order. */
    messages: (text?: string | RegExp) => frame.locator('.row p').filter({ hasText: text }),
    async open(url: string) {
      await page.goto(url)
      await widget.launcher.click()
      await expect(widget.field).toBeEnabled()
    },
    async sendMessage(text: string) {
      // On a busy machine the browser may still be moving the focus into the frame, and the text would be lost.
      await expect(async () => {
        await widget.field.fill(text)
        await expect(widget.field).toHaveValue(text, { timeout: 500 })
      }).toPass()
      await widget.field.press('Enter')
    },
  }
  return widget
}

export { expect }
