import { realpathSync } from 'node:fs'
import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig, type Plugin, searchForWorkspaceRoot } from 'vite'
import manifest from './package.json' with { type: 'json' }
import { slimRouter } from './scripts/slim-router.ts'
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
  plugins: [
    react({ compiler: true }),
    slimRouter(),
    tailwindcss(),
    textsWithCode(),
    contentSecurityPolicy(),
    webchatWidget(),
  ],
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
    // One file for all that the start needs, instead of dozens of small ones.
    rolldownOptions: { output: { codeSplitting: { groups: [{ name: 'start', tags: ['$initial'] }] } } },
  },
})

/**
 * What a built page may load and run. Scripts come from the dashboard's own files only: none within the page, none
 * made from text. The development server needs both, so it goes without.
 */
function contentSecurityPolicy(): Plugin {
  const policy = {
    'default-src': "'self'",
    'script-src': "'self'",
    // Formulas and diagrams carry their styles with them.
    'style-src': "'self' 'unsafe-inline'",
    'font-src': "'self' data:",
    'img-src': "'self' data: blob: https:",
    'media-src': "'self' data: blob: https:",
    // The desktop's backend is elsewhere, and so may archives be. A page on https loads nothing by http all the same.
    'connect-src': "'self' data: blob: https: http: wss:",
    'worker-src': "'self' blob:",
    'frame-src': "'self' blob:",
    'object-src': "'none'",
    'base-uri': "'none'",
    'form-action': "'self'",
  }
  const content = Object.entries(policy)
    .map((rule) => rule.join(' '))
    .join('; ')
  return {
    name: 'content-security-policy',
    apply: 'build',
    transformIndexHtml: () => [
      { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content }, injectTo: 'head-prepend' },
    ],
  }
}
