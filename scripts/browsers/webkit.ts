import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { createServer } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'
import { type Browser, type BrowserOptions, TIMEOUT } from './browser'

/** Starts WebKit, the engine of Safari, on a virtual screen. It is controlled by WebDriver. */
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
    // This also ends the browser.
    screen.kill()
  }
  process.once('exit', kill)

  // biome-ignore lint/suspicious/noExplicitAny: the result depends on the command
  async function call(method: string, path: string, body?: object): Promise<any> {
    const url = `http://127.0.0.1:${port}/session${path}`
    const signal = AbortSignal.timeout(TIMEOUT)
    const response = await fetch(url, { method, body: body && JSON.stringify(body), signal })
    const { value } = await response.json()
    if (value?.error) throw new Error(`${value.error}: ${value.message}`)
    return value
  }
  // Only a full-screen window can be as narrow as a phone. It also has no toolbar.
  const args = ['--automation', '--full-screen', '--enable-media-stream=true', '--enable-mock-capture-devices=true']
  const capabilities = { unhandledPromptBehavior: 'accept', 'webkitgtk:browserOptions': { args } }
  const session = await whenListening(driver, () => call('POST', '', { capabilities: { alwaysMatch: capabilities } }))
  const sessionPath = `/${session.sessionId}`
  await call('POST', `${sessionPath}/timeouts`, { script: TIMEOUT })

  const evaluate: Browser['evaluate'] = async (expression) => {
    const script = `const done = arguments[0]; (async () => ${expression})().then(
      (value) => done(JSON.stringify({ value })), (error) => done(JSON.stringify({ error: String(error) })))`
    const { value, error } = JSON.parse(await call('POST', `${sessionPath}/execute/async`, { script, args: [] }))
    if (error) throw new Error(error)
    return value
  }
  await call('POST', `${sessionPath}/window/rect`, { x: 0, y: 0, width, height })
  return {
    name: `WebKit ${session.capabilities.browserVersion}`,
    goto: (url) => call('POST', `${sessionPath}/url`, { url }),
    evaluate,
    act: (actions) => call('POST', `${sessionPath}/actions`, { actions }),
    screenshot: async () => Buffer.from(await call('GET', `${sessionPath}/screenshot`), 'base64'),
    async close() {
      await call('DELETE', sessionPath).catch(() => {})
      process.off('exit', kill)
      kill()
    },
  }
}

/** Retries until the driver accepts connections, which takes a moment after its start. */
async function whenListening<Result>(driver: ChildProcess, work: () => Promise<Result>): Promise<Result> {
  for (const end = Date.now() + TIMEOUT; ; await wait(100)) {
    try {
      return await work()
    } catch (error) {
      if (driver.exitCode !== null || Date.now() > end) throw error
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
