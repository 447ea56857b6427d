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
  // Outside of CI, half of the CPU stays free for other work.
  workers: process.env.CI ? '100%' : '50%',
  // A single failure may be caused by a busy machine. The summary lists tests that needed a retry.
  retries: process.env.CI ? 2 : 1,
  // Long enough for a busy machine. It doesn't slow down tests that pass.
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
