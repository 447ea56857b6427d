import { join } from 'node:path'
import { defineConfig } from '@playwright/test'
import { browserOptions } from './scripts/chromium.mjs'

export default defineConfig({
  testDir: 'tests',
  outputDir: join(process.env.BUILD_DIR ?? 'build', 'test-results'),
  testMatch: '**/*.spec.ts',
  globalSetup: './tests/build.ts',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  // Elsewhere half of the processor stays free for other work.
  workers: process.env.CI ? '100%' : '50%',
  // One hiccup of a busy machine says nothing; what fails again does. The last lines name what needed another try.
  retries: process.env.CI ? 2 : 1,
  // Enough for a busy machine; a test that passes never waits.
  timeout: 60_000,
  expect: { timeout: 10_000 },
  reporter: [['list']],
  use: {
    launchOptions: browserOptions(),
    viewport: { width: 1360, height: 860 },
    locale: 'en-US',
    timezoneId: 'Asia/Ho_Chi_Minh',
  },
})
