import { join } from 'node:path'
import { build, type Plugin, type Rolldown } from 'vite'

/**
 * Builds the web-chat widget into the folder of the dashboard. Its file names never change, because customers' pages
 * contain them. The development server builds it again for each request.
 */
export function webchatWidget(): Plugin[] {
  let folder = ''
  return [
    {
      name: 'webchat-widget:build',
      apply: 'build',
      configResolved: ({ build }) => {
        folder = build.outDir
      },
      writeBundle: async () => {
        await bundle(folder)
      },
    },
    {
      name: 'webchat-widget:serve',
      apply: 'serve',
      configureServer: ({ middlewares }) => {
        middlewares.use(async ({ url = '' }, response, next) => {
          const name = /^\/(webchat-[\w.-]+)/.exec(url)?.[1]
          const file = name && (await bundle()).find(({ fileName }) => fileName === name)
          if (!file) return next()
          response.setHeader('content-type', name.endsWith('.html') ? 'text/html' : 'text/javascript')
          response.end(file.type === 'chunk' ? file.code : file.source)
        })
      },
    },
  ]
}

/** The loader is a classic script, so it is built separately from the page in the iframe. */
async function bundle(folder?: string): Promise<(Rolldown.OutputChunk | Rolldown.OutputAsset)[]> {
  const files = []
  for (const [input, format] of [
    ['webchat-loader.ts', 'iife'],
    ['webchat-frame.html', 'es'],
  ] as const) {
    const built = await build({
      configFile: false,
      root: join(import.meta.dirname, '../app/renderer/webchat'),
      publicDir: false,
      logLevel: 'error',
      build: {
        ...(folder ? { outDir: folder } : { write: false }),
        emptyOutDir: false,
        // Visitors of customers' pages may have older browsers than the users of the dashboard.
        target: ['es2020', 'chrome87', 'safari14', 'firefox78'],
        modulePreload: false,
        reportCompressedSize: false,
        rolldownOptions: { input, output: { format, entryFileNames: '[name].js' } },
      },
    })
    files.push(...(built as Rolldown.RolldownOutput).output)
  }
  return files
}
