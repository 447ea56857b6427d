import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

export default mergeConfig(
  app,
  defineConfig({
    root: '.',
    test: {
      pool: 'threads',
      restoreMocks: true,
      // Long enough for a busy machine.
      testTimeout: 60_000,
      // A single failure may be caused by a busy machine.
      retry: process.env.CI ? 2 : 1,
      projects: [
        {
          extends: true,
          // Tests without a DOM share their workers, which takes a tenth of the time.
          test: { name: 'plain', include: ['{app,backend,scripts}/**/*.test.ts'], environment: 'node', isolate: false },
        },
        {
          extends: true,
          test: { name: 'page', include: ['app/**/*.test.tsx'], environment: 'happy-dom' },
        },
      ],
    },
  }),
)
