import { basename } from 'node:path'
import { findProgram, installPackages } from './programs.mjs'

// The headless shell renders the same pages with half the CPU time.
const HEADLESS = ['chromium-headless-shell', 'chrome-headless-shell']
const WITH_WINDOWS = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome', 'chrome']

// Pages of the browser's own window, and a spare process for the next page. They would slow down each new page.
const SLOW_FEATURES = ['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup', 'SpareRendererForSitePerProcess']
// Only the last `--disable-features` counts, so the features that Playwright disables are repeated here.
const DISABLED_BY_PLAYWRIGHT =
  'AvoidUnnecessaryBeforeUnloadCheckSync,DestroyProfileOnBrowserClose,HttpsUpgrades,HttpsFirstBalancedModeAutoEnable,LensOverlay,MediaRouter,PaintHolding,SuppressFullscreenFromUnfocusedView,ThirdPartyStoragePartitioning,AvoidCorsURLLoaderRestartOnRedirect,OptimizationHints,NetworkTimeServiceQuerying,AimEnabled,PreconnectToSearch'

/**
 * The launch options of the browser for tests, screenshots and measurements. Its camera and microphone are simulated.
 * @param {string[]} switches Switches that only some tests need. These tests run in a separate browser.
 */
export function browserOptions(...switches) {
  const executablePath = findChromium()
  const args = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream', ...switches]
  if (!HEADLESS.includes(basename(executablePath ?? '')))
    args.push(`--disable-features=${[DISABLED_BY_PLAYWRIGHT, ...SLOW_FEATURES].join(',')}`)
  return { executablePath, args }
}

/**
 * Returns CHROMIUM_PATH, or the first known browser on PATH. With options such as `--headed` it has to be one with a
 * window.
 */
function findChromium() {
  const needsWindow = process.argv.some((one) => ['--headed', '--debug', '--ui'].includes(one))
  const found = process.env.CHROMIUM_PATH || findProgram(...(needsWindow ? [] : HEADLESS), ...WITH_WINDOWS)
  // Stored for the worker processes, which don't get these options. `undefined` must not be stored, because it would
  // become the text "undefined".
  if (found) process.env.CHROMIUM_PATH = found
  return found
}

/**
 * Installs Chromium if there is no browser, which only root on Debian can do. Elsewhere it throws an error that
 * explains what to do.
 */
export function ensureChromium() {
  if (findChromium()) return
  const advice = 'The browser tests need Chromium. Install it, or set CHROMIUM_PATH to the browser to use.'
  installPackages(['chromium-headless-shell'], advice)
}
