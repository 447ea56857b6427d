import { readFile } from 'node:fs/promises'
import { extname, join, posix } from 'node:path'
import { gzipSync } from 'node:zlib'

/** The folder of the built dashboard. `BUILD_DIR` allows for several builds side by side. */
export const dashboardFolder = join(process.env.BUILD_DIR ?? 'build', 'dashboard')

/** Serves the built dashboard. Paths without a file fall back to `index.html`, whose router handles them. */
export class DashboardFiles {
  #folder: string

  constructor(folder: string) {
    this.#folder = folder
  }

  async serve(pathname: string, acceptsGzip = false): Promise<Response> {
    const path = posix.normalize(decodeURIComponent(pathname))
    const isFile = extname(path) !== '' && !path.includes('..')
    const file = isFile ? await readFile(join(this.#folder, path)).catch(() => undefined) : undefined
    // Missing scripts must not fall back to the HTML page: the dashboard, or a customer's site, would try to run it.
    if (!file && /^\/(assets\/|webchat-)/.test(path)) return new Response('Not found', { status: 404 })
    const body = file ?? (await readFile(join(this.#folder, 'index.html')).catch(() => undefined))
    if (!body) return new Response('The dashboard is not built yet: npm run build', { status: 503 })
    const isImmutable = path.startsWith('/assets/')
    const isCompressed = acceptsGzip && isImmutable && /\.(js|css)$/.test(path)
    return new Response(new Uint8Array(isCompressed ? compress(join(this.#folder, path), body) : body), {
      headers: {
        ...(isCompressed && { 'content-encoding': 'gzip' }),
        'content-type': TYPES[file ? extname(path) : '.html'] ?? 'application/octet-stream',
        'cache-control': isImmutable ? 'public, max-age=31536000, immutable' : 'no-cache',
        'x-content-type-options': 'nosniff',
        // Only the web chat may be embedded in other sites.
        ...(path !== '/webchat-frame.html' && { 'content-security-policy': "frame-ancestors 'self'" }),
      },
    })
  }
}

/** Caches the result. That is safe because the names of these files change with their content. */
function compress(file: string, body: Buffer): Buffer {
  const cached = compressed.get(file) ?? gzipSync(body)
  compressed.set(file, cached)
  return cached
}

const compressed = new Map<string, Buffer>()

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
}
