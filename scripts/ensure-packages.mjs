// Runs before anything else, so it may use only what Node.js itself brings.
import { execSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'

const [major = 0, minor = 0] = process.versions.node.split('.').map(Number)
const isFit = major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19)
if (!isFit) stop(`This is Node.js ${process.versions.node}; Tavelmir needs 20.19, or 22.12 and later.`)

if (!isInstalled()) {
  console.log('Installing packages …')
  // "ci" begins by deleting what is there, which would pull the ground from under a running program.
  const command = existsSync('node_modules') ? 'install' : 'ci'
  // The development packages build the dashboard, also where NODE_ENV says "production".
  try {
    execSync(`npm ${command} --include=dev --loglevel=error`, { stdio: 'inherit' })
  } catch {
    stop('The packages could not be installed, for the reason above. The first start needs the internet.')
  }
}

try {
  if (process.argv.includes('--browser')) (await import('./chromium.mjs')).ensureChromium()
  if (process.argv.includes('--other-browsers')) (await import('./browsers/install.mjs')).ensureOtherBrowsers()
} catch (failure) {
  stop(failure instanceof Error ? failure.message : String(failure))
}

/** @param {string} reason */
function stop(reason) {
  console.error(reason)
  process.exit(1)
}

/** Whether every package of the lock file lies in node_modules in that version. */
function isInstalled() {
  try {
    const wanted = JSON.parse(readFileSync('package-lock.json', 'utf8')).packages
    const present = JSON.parse(readFileSync('node_modules/.package-lock.json', 'utf8')).packages
    return Object.entries(wanted).every(
      ([path, entry]) => path === '' || entry.optional || present[path]?.version === entry.version,
    )
  } catch {
    return false
  }
}
