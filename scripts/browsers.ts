/**
 * Opens the dashboard in Firefox and in WebKit, the engine of Safari, and tells what fails there: every screen, what the
 * buttons of a few open, and some trials. A picture of each failure lies in build/browsers/.
 *
 *   npm run browsers -- [firefox | webkit] [/orders …] [--windows] [--phone] [--vi]
 *
 * Named screens are opened with all their windows, and so is every screen with `--windows`.
 */
import { cpSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { join } from 'node:path'
import { parseArgs } from 'node:util'
import { ROUTES } from '../app/renderer/foundation/routes'
import { dashboardFolder } from '../backend/dashboard-files'
import { openFirefox } from './browsers/firefox'
import { SCREENS } from './browsers/screens'
import { openWindows, visitScreen } from './browsers/tour'
import { TRIALS } from './browsers/trials'
import { Visitor } from './browsers/visitor'
import { openWebKit } from './browsers/webkit'
import './build.mjs'

const BROWSERS = { firefox: openFirefox, webkit: openWebKit }
type Name = keyof typeof BROWSERS
/** Whose windows are opened unless others are asked for. */
const WITH_WINDOWS: string[] = [ROUTES.HOOKS, ROUTES.CLI_CREDENTIALS, ROUTES.CUSTOMERS, ROUTES.AGENTS, ROUTES.SKILLS]

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    windows: { type: 'boolean', default: false },
    phone: { type: 'boolean', default: false },
    vi: { type: 'boolean', default: false },
  },
})
const size = values.phone ? { width: 390, height: 844 } : { width: 1360, height: 860 }
const options = { ...size, language: values.vi ? 'vi' : 'en' }

const folder = join(process.env.BUILD_DIR ?? 'build', 'browsers')
const dashboard = join(folder, 'dashboard')
rmSync(folder, { recursive: true, force: true })
cpSync(dashboardFolder, dashboard, { recursive: true })
cpSync(join(import.meta.dirname, 'browsers', 'in-page.js'), join(dashboard, 'in-page.js'))
const index = join(dashboard, 'index.html')
writeFileSync(index, readFileSync(index, 'utf8').replace('<script', '<script src="/in-page.js"></script>$&'))

// The browsers are ended as this process exits, which it wouldn't do by itself at a signal.
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(1))
const names = Object.keys(BROWSERS) as Name[]
const asked = names.filter((name) => positionals.includes(name))
await Promise.all((asked.length > 0 ? asked : names).map(check))
process.exit()

/** Something to be done in a browser. It tells what is wrong, or fails. */
interface Task {
  name: string
  run: (visitor: Visitor) => Promise<string[]>
}

/** Trials come before presses change the data, and what takes long before the rest. */
function tasks(): Task[] {
  const named = positionals.filter((one) => one.startsWith('/'))
  const paths = named.length > 0 ? named : SCREENS
  const opensWindows = (path: string) => values.windows || named.length > 0 || WITH_WINDOWS.includes(path)
  const trials = named.length > 0 ? [] : Object.entries(TRIALS)
  return [
    ...trials.map(([name, run]) => ({ name, run: (visitor: Visitor) => run(visitor).then(() => []) })),
    ...paths
      .filter(opensWindows)
      .map((path) => ({ name: path, run: (visitor: Visitor) => openWindows(visitor, path) })),
    ...paths
      .filter((path) => !opensWindows(path))
      .map((path) => ({ name: path, run: (visitor: Visitor) => visitScreen(visitor, path) })),
  ]
}

/** Several visitors of one browser share its tasks. */
async function check(name: Name) {
  const start = Date.now()
  const all = tasks()
  const left = all.values()
  let version = ''
  let failures = 0
  const visitors = Math.ceil(availableParallelism() / 4)
  await Promise.all(Array.from({ length: visitors }, work))
  if (failures > 0) process.exitCode = 1
  const seconds = Math.round((Date.now() - start) / 1000)
  console.log(`${version}: ${all.length - failures} of ${all.length} are as they should be (${seconds} s)`)

  async function work() {
    let visitor: Visitor | undefined
    for (const task of left) {
      const first = await attempt(task)
      // One hiccup of a busy machine says nothing. What fails again does.
      const again = first.length > 0 ? await attempt(task) : []
      if (again.length > 0) failures += 1
      const note = again.length > 0 ? '' : ' (only once)'
      for (const one of new Set(again.length > 0 ? again : first)) console.log(`${name} ${task.name}${note}: ${one}`)
    }
    await visitor?.leave()

    /** After a failure the next attempt has a new browser and new data. */
    async function attempt(task: Task): Promise<string[]> {
      const found: string[] = []
      try {
        visitor ??= await Visitor.arrive(await BROWSERS[name](options), dashboard, options.language)
        version = visitor.browser.name
        found.push(...(await task.run(visitor)))
      } catch (failure) {
        found.push(String(failure))
      }
      if (found.length > 0) {
        if (visitor?.picture)
          writeFileSync(join(folder, `${name}-${task.name.replace(/\W+/g, '-')}.png`), visitor.picture)
        await visitor?.leave()
        visitor = undefined
      }
      return found
    }
  }
}
