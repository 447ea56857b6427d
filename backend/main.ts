import { dashboardFolder } from './dashboard-files'
import { LocalBackend } from './server'

const port = Number(process.env.PORT || 4600)

try {
  const backend = await LocalBackend.start({ port, host: process.env.HOST, dashboard: dashboardFolder })
  // All data is in memory: it would be lost if a failing timer ended the process.
  process.on('uncaughtException', (error) => console.error(error))
  console.log(`
  Tavelmir is running: ${backend.url}

  Sign in as owner@example.com, admin@example.com, operator@example.com or viewer@example.com, password "demo".
  A customer's web site with the chat in it: ${backend.url}/sample-shop
  Add "?channel=" and the id from its embed code to try a website chat of your own there.
  The backend is a local stand-in without AI; its data is gone when it stops.
`)
} catch (error) {
  if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken by another program. Stop it, or choose another port: PORT=4700 npm start`)
  process.exitCode = 1
}
