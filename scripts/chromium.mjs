import { basename } from 'node:path'
import { findProgram, installPackages } from './programs.mjs'

// The headless shell draws the same pages with half the processor time.
const HEADLESS = ['chromium-headless-shell', 'chrome-headless-shell']
const WITH_WINDOWS = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome']

// Pages of the browser's own window, and a process kept ready for the next address. Each new page would pay for them.
const NEEDLESS = ['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup', 'SpareRendererForSitePerProcess']
// Only the last of several such switches counts, so the one of the test runner is repeated here.
const UNWANTED =
  'AvoidUnnecessaryBeforeUnloadCheckSync,DestroyProfileOnBrowserClose,HttpsUpgrades,HttpsFirstBalancedModeAutoEnable,LensOverlay,MediaRouter,PaintHolding,SuppressFullscreenFromUnfocusedView,ThirdPartyStoragePartitioning,AvoidCorsURLLoaderRestartOnRedirect,OptimizationHints,NetworkTimeServiceQuerying,AimEnabled,PreconnectToSearch'

/**
 * How tests, pictures and measurements start the browser. Its camera and microphone are made up.
 * @param {string[]} further Switches that only some tests need; these run in a browser of their own.
 */
export function browserOptions(...further) {
  const executablePath = findChromium()
  const args = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream', ...further]
  if (!HEADLESS.includes(basename(executablePath ?? '')))
    args.push(`--disable-features=${[UNWANTED, ...NEEDLESS].join(',')}`)
  return { executablePath, args }
}

/** CHROMIUM_PATH, else the first known name on PATH: one with windows for those who want to watch. */
function findChromium() {
  const isWatched = process.argv.some((one) => ['--headed', '--debug', '--ui'].includes(one))
  const found = process.env.CHROMIUM_PATH || findProgram(...(isWatched ? [] : HEADLESS), ...WITH_WINDOWS)
  // Kept for the processes that a test run starts, whose own arguments don't tell. An environment holds only texts:
  // "nothing" would be stored as the word "undefined".
  if (found) process.env.CHROMIUM_PATH = found
  return found
}

/** Finds the browser or, as root on Debian, installs its package. Says what to do where neither works. */
export function ensureChromium() {
  if (findChromium()) return
  const advice = 'The browser tests need Chromium. Install it, or set CHROMIUM_PATH to the browser to use.'
  installPackages(['chromium-headless-shell'], advice)
}
