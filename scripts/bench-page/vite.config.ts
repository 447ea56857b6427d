import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

/** The page that `bench/streaming.ts` measures, compiled like the dashboard. */
export default defineConfig({
  root: import.meta.dirname,
  cacheDir: resolve(process.env.BUILD_DIR ?? 'build', 'vite-cache'),
  plugins: [react({ compiler: true }), tailwindcss()],
  resolve: { tsconfigPaths: true },
  build: { outDir: resolve(process.env.BUILD_DIR ?? 'build', 'bench-page'), emptyOutDir: true },
})
