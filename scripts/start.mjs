// Builds the dashboard and serves it with the local backend: one process, which ends when it is told to.
import './ensure-packages.mjs'

console.log('Building the dashboard …')
const { build } = await import('vite')
await build({ logLevel: 'error' })

const { register } = await import('tsx/esm/api')
register()
await import('../backend/main.ts')
