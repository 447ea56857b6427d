/** Hot reload against the local backend, or against the one at BACKEND_URL. */
import { createServer } from 'vite'
import { LocalBackend } from '../backend/server'

const port = Number(process.env.PORT || 4600)
const target = process.env.BACKEND_URL ?? (await LocalBackend.start()).url
const server = await createServer({
  server: {
    port,
    strictPort: true,
    proxy: Object.fromEntries(
      ['/v1', '/public', '/ws'].map((path) => [path, { target, changeOrigin: true, ws: true }]),
    ),
  },
})
await server.listen()
console.log(`Backend: ${target}`)
server.printUrls()
