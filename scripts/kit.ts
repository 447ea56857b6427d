import { resolve } from 'node:path'
import { build, preview } from 'vite'

/** Builds and serves the page that shows all UI controls. It isn't part of the dashboard. */
export async function serveKit() {
  const root = 'app/renderer'
  const outDir = resolve(process.env.BUILD_DIR ?? 'build', 'controls')
  await build({
    root,
    configFile: 'vite.config.ts',
    logLevel: 'error',
    build: { outDir, emptyOutDir: true, rolldownOptions: { input: resolve(root, 'kit.html') } },
  })
  const server = await preview({ root, configFile: false, build: { outDir }, preview: { port: 0 } })
  return { url: `${server.resolvedUrls?.local[0]}kit.html`, close: () => server.close() }
}
