import { realpathSync } from 'node:fs'
import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, searchForWorkspaceRoot } from 'vite'
import manifest from './package.json' with { type: 'json' }
import { htmlHead } from './scripts/html-head.ts'
import { webchatWidget } from './scripts/webchat-widget.ts'

const buildFolder = resolve(process.env.BUILD_DIR ?? 'build')

export default defineConfig({
  root: 'app/renderer',
  // A separate cache for each checkout and build folder, because they may share linked packages. It must be inside
  // node_modules, so that plugins don't treat its files as our own code.
  cacheDir: resolve('node_modules/.vite', buildFolder.replace(/\W+/g, '-')),
  // The packages may be linked from another checkout.
  server: { fs: { allow: [searchForWorkspaceRoot('.'), realpathSync('node_modules')] } },
  plugins: [react({ compiler: true }), tailwindcss(), htmlHead(), webchatWidget()],
  resolve: { tsconfigPaths: true },
  define: { 'import.meta.env.VITE_APP_VERSION': JSON.stringify(manifest.version) },
  build: {
    // The oldest browsers that README.md lists. `lib` in tsconfig.json prevents newer JavaScript features. Newer HTML
    // and CSS features may only be enhancements that the dashboard also works without.
    target: ['chrome117', 'edge117', 'firefox128', 'safari16.4', 'ios16.4'],
    outDir: resolve(buildFolder, 'dashboard'),
    emptyOutDir: true,
    reportCompressedSize: false,
    // Browsers without `modulepreload` only load a little slower.
    modulePreload: { polyfill: false },
    rolldownOptions: {
      preserveEntrySignatures: false,
      output: {
        // The number of requests slows a visit down more than their size. So apart from the start and the most common
        // controls, pages don't share chunks: each one has its own copies of small modules.
        codeSplitting: {
          groups: [
            { name: 'start', tags: ['$initial'] },
            { name: 'controls', test: /\/foundation\//, minShareCount: 20 },
          ],
          inlineChunks: { maxSize: 150_000, maxDuplicatedSize: Infinity },
        },
      },
    },
  },
})
