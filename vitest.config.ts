import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

export default mergeConfig(
  app,
  defineConfig({
    root: '.',
    test: {
      pool: 'threads',
      restoreMocks: true,
      // Enough for a busy machine.
      testTimeout: 60_000,
      // One hiccup of a busy machine says nothing; what fails again does.
      retry: process.env.CI ? 2 : 1,
      projects: [
        {
          extends: true,
          // Rules and whatever else needs no page share their workers, which takes a tenth of the time.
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
