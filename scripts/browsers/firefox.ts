import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createInterface } from 'node:readline'
import { WebSocket } from 'ws'
import { type Browser, type BrowserOptions, TIMEOUT } from './browser'

/** Starts a headless Firefox, which is controlled by WebDriver BiDi. */
export async function openFirefox({ width, height, language }: BrowserOptions): Promise<Browser> {
  const profile = mkdtempSync(join(tmpdir(), 'firefox-'))
  const settings = {
    // A headless Firefox reports no mouse by default.
    'ui.primaryPointerCapabilities': 6,
    'ui.allPointerCapabilities': 6,
    'intl.accept_languages': language,
    'media.navigator.streams.fake': true,
    'media.navigator.permission.disabled': true,
  }
  const lines = Object.entries(settings).map((setting) => `user_pref(${JSON.stringify(setting).slice(1, -1)});`)
  writeFileSync(join(profile, 'user.js'), lines.join('\n'))
  // Without an initial page the focus stays in Firefox's address bar, and fields get no focus or blur events.
  const page = 'data:text/html,'
  const args = ['--headless', '--no-remote', '--profile', profile, '--remote-debugging-port', '0', page]
  const program = spawn('firefox-esr', args, { stdio: ['ignore', 'ignore', 'pipe'] })
  const kill = () => program.kill('SIGKILL')
  process.once('exit', kill)

  const send = await connect(program.stderr)
  const prompts = { default: 'accept', beforeUnload: 'accept' }
  const { capabilities } = await send('session.new', {
    capabilities: { alwaysMatch: { unhandledPromptBehavior: prompts } },
  })
  const { contexts } = await send('browsingContext.getTree', {})
  const { context } = contexts[0]
  await send('browsingContext.setViewport', { context, viewport: { width, height } })
  return {
    name: `Firefox ${capabilities.browserVersion}`,
    goto: (url) => send('browsingContext.navigate', { context, url, wait: 'complete' }),
    async evaluate(expression) {
      const wrapped = `(async () => JSON.stringify(await ${expression}))()`
      const response = await send('script.evaluate', { expression: wrapped, target: { context }, awaitPromise: true })
      if (response.exceptionDetails) throw new Error(response.exceptionDetails.text)
      return response.result.value && JSON.parse(response.result.value)
    },
    act: (actions) => send('input.performActions', { context, actions }),
    screenshot: async () => Buffer.from((await send('browsingContext.captureScreenshot', { context })).data, 'base64'),
    async close() {
      process.off('exit', kill)
      const ended = once(program, 'exit')
      kill()
      await ended
      // Its child processes may still be writing.
      rmSync(profile, { recursive: true, force: true, maxRetries: 10, retryDelay: 200 })
    },
  }
}

/** Connects to the URL that Firefox prints when it starts. */
async function connect(output: NodeJS.ReadableStream) {
  const url = await new Promise<string>((resolve, reject) => {
    const lines = createInterface(output)
    lines.on('line', (line) => {
      const found = /listening on (ws:\S+)/.exec(line)?.[1]
      if (found) resolve(`${found}/session`)
    })
    lines.once('close', () => reject(new Error('Firefox ended before it could be reached')))
  })
  const socket = new WebSocket(url)
  await once(socket, 'open')
  // biome-ignore lint/suspicious/noExplicitAny: the result depends on the command
  const pending = new Map<number, { resolve: (result: any) => void; reject: (reason: Error) => void }>()
  socket.on('message', (text) => {
    const { id, result, error, message } = JSON.parse(String(text))
    if (error) pending.get(id)?.reject(new Error(`${error}: ${message}`))
    else pending.get(id)?.resolve(result)
    pending.delete(id)
  })
  socket.on('close', () => {
    for (const { reject } of pending.values()) reject(new Error('Firefox has ended'))
  })
  let count = 0
  // biome-ignore lint/suspicious/noExplicitAny: the result depends on the command
  return (method: string, params: object): Promise<any> =>
    new Promise((resolve, reject) => {
      count += 1
      pending.set(count, { resolve, reject })
      setTimeout(() => reject(new Error(`Firefox hangs at ${method}`)), TIMEOUT).unref()
      socket.send(JSON.stringify({ id: count, method, params }))
    })
}
