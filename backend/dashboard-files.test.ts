import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { get, type IncomingMessage } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { gunzipSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { DashboardFiles } from './dashboard-files'
import { LocalBackend } from './server'

test('only the web chat may be embedded in other sites', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'dashboard-'))
  for (const name of ['index.html', 'webchat-frame.html']) await writeFile(join(folder, name), name)
  const files = new DashboardFiles(folder)
  const policyOf = async (path: string) => (await files.serve(path)).headers.get('content-security-policy')

  for (const path of ['/', '/orders', '/index.html']) expect(await policyOf(path)).toBe("frame-ancestors 'self'")
  expect(await policyOf('/webchat-frame.html')).toBeNull()
  await rm(folder, { recursive: true })
})

test('responses are compressed, and only files with a hash in their names are cached', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'dashboard-'))
  await mkdir(join(folder, 'assets'))
  for (const name of ['index.html', 'assets/start-1.js']) await writeFile(join(folder, name), 'x'.repeat(5000))
  const backend = await LocalBackend.start({ dashboard: folder })
  const { access_token } = backend.accounts.login('owner@example.com', 'demo')
  const request = async (path: string, encodings: string) => {
    const headers = { 'accept-encoding': encodings, authorization: `Bearer ${access_token}` }
    const { response, body } = await new Promise<{ response: IncomingMessage; body: Buffer }>((resolve) =>
      get(`${backend.url}${path}`, { headers }, async (response) => {
        const chunks: Buffer[] = []
        for await (const chunk of response) chunks.push(chunk)
        resolve({ response, body: Buffer.concat(chunks) })
      }),
    )
    return { ...response.headers, body }
  }
  for (const [path, kept] of [
    ['/orders', 'no-cache'],
    ['/assets/start-1.js', 'public, max-age=31536000, immutable'],
    ['/v1/agents', 'no-store'],
    ['/v1/agents/nobody', 'no-store'],
  ] as const) {
    const plain = await request(path, 'identity')
    const compressed = await request(path, 'gzip, br')
    expect.soft(plain, path).toMatchObject({ 'cache-control': kept, vary: 'accept-encoding' })
    expect.soft(compressed, path).toMatchObject({ 'cache-control': kept, 'content-encoding': 'gzip' })
    expect.soft(gunzipSync(compressed.body), path).toEqual(plain.body)
  }
  await backend.stop()
  await rm(folder, { recursive: true })
})
