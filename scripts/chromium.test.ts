import { expect, test, vi } from 'vitest'
import { browserOptions } from './chromium.mjs'

test('leaves CHROMIUM_PATH empty if there is no browser, so that one gets installed', () => {
  vi.stubEnv('PATH', '/nowhere')
  vi.stubEnv('CHROMIUM_PATH', '')
  expect(browserOptions().executablePath).toBeFalsy()
  expect(process.env.CHROMIUM_PATH).toBe('')
  vi.unstubAllEnvs()
})
