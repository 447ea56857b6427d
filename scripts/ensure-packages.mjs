// Runs before the packages are installed, so it may only import modules of Node.js itself.
import { execSync } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'

const [major = 0, minor = 0] = process.versions.node.split('.').map(Number)
const isFit = major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19)
if (!isFit) stop(`This is Node.js ${process.versions.node}; Tavelmir needs 20.19, or 22.12 and later.`)

if (!isInstalled()) {
  console.log('Installing packages …')
  // `npm ci` deletes node_modules first, which would break a running program.
  const command = existsSync('node_modules') ? 'install' : 'ci'
  // The build needs the development packages, even if NODE_ENV is "production".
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

/** Whether node_modules contains every package of the lock file in the same version. */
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
