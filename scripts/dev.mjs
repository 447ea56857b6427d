// Starts the development server with hot reload. It uses the local backend, or the one at BACKEND_URL.
import { spawn } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import './ensure-packages.mjs'

const { createServer } = await import('vite')
const port = Number(process.env.PORT || 4600)
const target = process.env.BACKEND_URL ?? startBackend(port + 1)
// The local backend recognizes its own pages by the `Host` header, so that must not change.
const changeOrigin = process.env.BACKEND_URL !== undefined
const server = await createServer({
  server: {
    port,
    strictPort: true,
    proxy: Object.fromEntries(
      ['/v1', '/public', '/sample-shop', '/ws'].map((path) => [path, { target, changeOrigin, ws: true }]),
    ),
  },
})
await server.listen()
console.log(`Backend: ${target}`)
server.printUrls()

/**
 * Starts the backend in a separate process, which restarts when its files change. Users stay signed in, because the
 * signing key stays the same.
 * @param {number} port
 */
function startBackend(port) {
  const options = ['watch', '--clear-screen=false', 'scripts/dev-backend.ts', String(port)]
  const env = { ...process.env, SIGNING_KEY: randomBytes(32).toString('hex') }
  const backend = spawn(process.execPath, ['node_modules/tsx/dist/cli.mjs', ...options], { stdio: 'inherit', env })
  process.on('exit', () => backend.kill())
  return `http://127.0.0.1:${port}`
}
