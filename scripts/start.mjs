// Builds the dashboard and serves it with the local backend, in a single process.
import './ensure-packages.mjs'

// Imported dynamically, because the packages may only have been installed above.
await import('./build.mjs')
const { register } = await import('tsx/esm/api')
register()
await import('../backend/main.ts')
