import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { createServer } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { type Browser, type BrowserOptions, PATIENCE } from './browser'

/** WebKit, the engine of Safari, on a screen of its own, spoken to by WebDriver. */
export async function openWebKit({ width, height, language }: BrowserOptions): Promise<Browser> {
  const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', `${width}x${height}x24`], {
    stdio: ['ignore', 'pipe', 'ignore'],
  })
  const [display] = await once(screen.stdout, 'data')
  const port = await freePort()
  const env = { ...process.env, DISPLAY: `:${String(display).trim()}`, LANG: `${language}.UTF-8`, LANGUAGE: language }
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], { stdio: 'ignore', env })
  const kill = () => {
    driver.kill()
    // The browser goes with its screen.
    screen.kill()
  }
  process.once('exit', kill)

  // biome-ignore lint/suspicious/noExplicitAny: each command answers in its own way
  async function call(method: string, path: string, body?: object): Promise<any> {
    const address = `http://127.0.0.1:${port}/session${path}`
    const signal = AbortSignal.timeout(PATIENCE)
    const response = await fetch(address, { method, body: body && JSON.stringify(body), signal })
    const { value } = await response.json()
    if (value?.error) throw new Error(`${value.error}: ${value.message}`)
    return value
  }
  // Its window can't be as narrow as a phone unless it fills the screen, and then has no bar of its own.
  const args = ['--automation', '--full-screen', '--enable-media-stream=true', '--enable-mock-capture-devices=true']
  const capabilities = { unhandledPromptBehavior: 'accept', 'webkitgtk:browserOptions': { args } }
  const session = await whenListening(driver, () => call('POST', '', { capabilities: { alwaysMatch: capabilities } }))
  const at = `/${session.sessionId}`
  await call('POST', `${at}/timeouts`, { script: PATIENCE })

  const ask: Browser['ask'] = async (expression) => {
    const script = `const done = arguments[0]; (async () => ${expression})().then(
      (value) => done(JSON.stringify({ value })), (error) => done(JSON.stringify({ error: String(error) })))`
    const { value, error } = JSON.parse(await call('POST', `${at}/execute/async`, { script, args: [] }))
    if (error) throw new Error(error)
    return value
  }
  await call('POST', `${at}/window/rect`, { x: 0, y: 0, width, height })
  return {
    name: `WebKit ${session.capabilities.browserVersion}`,
    goto: (url) => call('POST', `${at}/url`, { url }),
    ask,
    act: (actions) => call('POST', `${at}/actions`, { actions }),
    picture: async () => Buffer.from(await call('GET', `${at}/screenshot`), 'base64'),
    async close() {
      await call('DELETE', at).catch(() => {})
      process.off('exit', kill)
      kill()
    },
  }
}

/** The driver listens a moment after it has started. */
async function whenListening<Answer>(driver: ChildProcess, work: () => Promise<Answer>): Promise<Answer> {
  for (const end = Date.now() + PATIENCE; ; await wait(100)) {
    try {
      return await work()
    } catch (failure) {
      if (driver.exitCode !== null || Date.now() > end) throw failure
    }
  }
}

async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  server.close()
  await once(server, 'close')
  return port
}
