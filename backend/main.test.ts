import { fork } from 'node:child_process'
import { expect, it } from 'vitest'

it('logs a failing timer or promise and keeps running', async () => {
  const failing = `process.on('message', () => {
    setTimeout(() => { throw new Error('a failing timer') })
    Promise.reject(new Error('a failing promise'))
  })`
  const backend = fork('backend/main.ts', {
    execArgv: ['--import', 'tsx', '--import', `data:text/javascript,${encodeURIComponent(failing)}`],
    env: { ...process.env, PORT: '0' },
    silent: true,
  })
  try {
    let output = ''
    for (const stream of [backend.stdout, backend.stderr]) stream?.on('data', (data) => (output += data))
    await expect.poll(() => output, { timeout: 30_000 }).toContain('is running')
    backend.send('fail')
    await expect.poll(() => output).toContain('a failing timer')
    await expect.poll(() => output).toContain('a failing promise')
    const [url = ''] = /http:\S+/.exec(output) ?? []
    expect((await fetch(`${url}/v1/agents`)).status).toBe(401)
  } finally {
    backend.kill()
  }
})
