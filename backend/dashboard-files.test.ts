import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { DashboardFiles } from './dashboard-files'

test('only the web chat may stand in the frames of other sites', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'dashboard-'))
  for (const name of ['index.html', 'webchat-frame.html']) await writeFile(join(folder, name), name)
  const files = new DashboardFiles(folder)
  const policyOf = async (path: string) => (await files.serve(path)).headers.get('content-security-policy')

  for (const path of ['/', '/orders', '/index.html']) expect(await policyOf(path)).toBe("frame-ancestors 'self'")
  expect(await policyOf('/webchat-frame.html')).toBeNull()
  await rm(folder, { recursive: true })
})
