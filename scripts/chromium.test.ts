import { expect, test, vi } from 'vitest'
import { browserOptions } from './chromium.mjs'

test('leaves the setting empty on a machine without a browser, so that one gets installed', () => {
  vi.stubEnv('PATH', '/nowhere')
  vi.stubEnv('CHROMIUM_PATH', '')
  expect(browserOptions().executablePath).toBeFalsy()
  expect(process.env.CHROMIUM_PATH).toBe('')
  vi.unstubAllEnvs()
})
