// Builds the dashboard and serves it with the local backend: one process, which ends when it is told to.
import './ensure-packages.mjs'

// Only now: the packages that these need may just have been installed.
await import('./build.mjs')
const { register } = await import('tsx/esm/api')
register()
await import('../backend/main.ts')
