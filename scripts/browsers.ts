/**
 * Checks the dashboard in Firefox and in WebKit, the engine of Safari: it opens every screen, clicks the controls of
 * some screens, and runs a few tests for features in which browsers differ. Errors are printed, and build/browsers/
 * contains a screenshot of each.
 *
 *   npm run browsers -- [firefox | webkit] [/orders …] [--dialogs] [--phone] [--vi]
 *
 * For the given screens, all controls are clicked to open their dialogs and menus. `--dialogs` does this for every
 * screen.
 */
import { cpSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { join } from 'node:path'
import { parseArgs } from 'node:util'
import { ROUTES } from '../app/renderer/foundation/routes'
import { dashboardFolder } from '../backend/dashboard-files'
import { openFirefox } from './browsers/firefox'
import { SCREENS } from './browsers/screens'
import { TESTS } from './browsers/tests'
import { openDialogs, visitScreen } from './browsers/tour'
import { Visitor } from './browsers/visitor'
import { openWebKit } from './browsers/webkit'
import './build.mjs'

const BROWSERS = { firefox: openFirefox, webkit: openWebKit }
type Name = keyof typeof BROWSERS
/** The screens whose dialogs and menus are opened by default. */
const WITH_DIALOGS: string[] = [ROUTES.HOOKS, ROUTES.CLI_CREDENTIALS, ROUTES.CUSTOMERS, ROUTES.AGENTS, ROUTES.SKILLS]

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: {
    dialogs: { type: 'boolean', default: false },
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

// The browsers are closed on `exit`. A signal alone would end this process without that event.
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(1))
const names = Object.keys(BROWSERS) as Name[]
const requested = names.filter((name) => positionals.includes(name))
await Promise.all((requested.length > 0 ? requested : names).map(check))
process.exit()

/** A check that runs in a browser. It returns the errors that it has found, or throws. */
interface Task {
  name: string
  run: (visitor: Visitor) => Promise<string[]>
}

/**
 * Tests run first, because clicks change the data. Of the screens, those with clicks take longest, so they are next.
 */
function tasks(): Task[] {
  const named = positionals.filter((one) => one.startsWith('/'))
  const paths = named.length > 0 ? named : SCREENS
  const opensDialogs = (path: string) => values.dialogs || named.length > 0 || WITH_DIALOGS.includes(path)
  const tests = named.length > 0 ? [] : Object.entries(TESTS)
  return [
    ...tests.map(([name, run]) => ({ name, run: (visitor: Visitor) => run(visitor).then(() => []) })),
    ...paths
      .filter(opensDialogs)
      .map((path) => ({ name: path, run: (visitor: Visitor) => openDialogs(visitor, path) })),
    ...paths
      .filter((path) => !opensDialogs(path))
      .map((path) => ({ name: path, run: (visitor: Visitor) => visitScreen(visitor, path) })),
  ]
}

/** Runs all tasks in one kind of browser, several at a time. */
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
  console.log(`${version}: ${all.length - failures} of ${all.length} passed (${seconds} s)`)

  async function work() {
    let visitor: Visitor | undefined
    for (const task of left) {
      const first = await attempt(task)
      // A single failure may be caused by a busy machine. Only a second one counts.
      const again = first.length > 0 ? await attempt(task) : []
      if (again.length > 0) failures += 1
      const note = again.length > 0 ? '' : ' (only once)'
      for (const one of new Set(again.length > 0 ? again : first)) console.log(`${name} ${task.name}${note}: ${one}`)
    }
    await visitor?.close()

    /** After a failure the next attempt starts with a new browser and new data. */
    async function attempt(task: Task): Promise<string[]> {
      const found: string[] = []
      try {
        visitor ??= await Visitor.start(await BROWSERS[name](options), dashboard, options.language)
        version = visitor.browser.name
        found.push(...(await task.run(visitor)))
      } catch (error) {
        found.push(String(error))
      }
      if (found.length > 0) {
        if (visitor?.screenshot)
          writeFileSync(join(folder, `${name}-${task.name.replace(/\W+/g, '-')}.png`), visitor.screenshot)
        await visitor?.close()
        visitor = undefined
      }
      return found
    }
  }
}
