import { defineConfig, mergeConfig } from 'vitest/config'
import app from './vite.config.ts'

export default mergeConfig(
  app,
  defineConfig({
    root: '.',
    test: {
      include: ['app/**/*.test.{ts,tsx}', 'backend/**/*.test.ts'],
      environment: 'happy-dom',
      restoreMocks: true,
      // Enough for a busy machine.
      testTimeout: 20_000,
    },
  }),
)
