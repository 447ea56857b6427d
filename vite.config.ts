import { realpathSync } from 'node:fs'
import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, searchForWorkspaceRoot } from 'vite'
import manifest from './package.json' with { type: 'json' }
import { fewFiles } from './scripts/few-files.ts'
import { singleIcons } from './scripts/single-icons.ts'
import { textsWithCode } from './scripts/texts-with-code.ts'
import { webchatWidget } from './scripts/webchat-widget.ts'

const buildFolder = resolve(process.env.BUILD_DIR ?? 'build')

export default defineConfig({
  root: 'app/renderer',
  // One for each checkout and build folder, so that they don't get into each other's way where they share the
  // packages. It stays in node_modules, where no plugin looks for our own code.
  cacheDir: resolve('node_modules/.vite', buildFolder.replace(/\W+/g, '-')),
  // The packages may be linked from another checkout.
  server: { fs: { allow: [searchForWorkspaceRoot('.'), realpathSync('node_modules')] } },
  plugins: [react({ compiler: true }), singleIcons(), tailwindcss(), textsWithCode(), fewFiles(), webchatWidget()],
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
  },
})
