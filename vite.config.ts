import { realpathSync } from 'node:fs'
import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, searchForWorkspaceRoot } from 'vite'
import manifest from './package.json' with { type: 'json' }
import { documentHead } from './scripts/document.ts'
import { webchatWidget } from './scripts/webchat-widget.ts'

const buildFolder = resolve(process.env.BUILD_DIR ?? 'build')

export default defineConfig({
  root: 'app/renderer',
  // One for each checkout and build folder, so that they don't get into each other's way where they share the
  // packages. It stays in node_modules, where no plugin looks for our own code.
  cacheDir: resolve('node_modules/.vite', buildFolder.replace(/\W+/g, '-')),
  // The packages may be linked from another checkout.
  server: { fs: { allow: [searchForWorkspaceRoot('.'), realpathSync('node_modules')] } },
  plugins: [react({ compiler: true }), tailwindcss(), documentHead(), webchatWidget()],
  resolve: { tsconfigPaths: true },
  define: { 'import.meta.env.VITE_APP_VERSION': JSON.stringify(manifest.version) },
  build: {
    // The browsers that README.md promises. What is newer in JavaScript doesn't compile (`lib` in tsconfig.json); what is
    // newer in pages and styles may only make them nicer.
    target: ['chrome117', 'edge117', 'firefox128', 'safari16.4', 'ios16.4'],
    outDir: resolve(buildFolder, 'dashboard'),
    emptyOutDir: true,
    reportCompressedSize: false,
    // Browsers without preloading of modules only load a little later.
    modulePreload: { polyfill: false },
    rolldownOptions: {
      preserveEntrySignatures: false,
      output: {
        // A visit waits for the number of files more than for their size. So each page is one file, with copies of the
        // small modules that it shares with others, beside the start and the controls that most pages need.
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
