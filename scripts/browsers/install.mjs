import { findProgram, installPackages } from '../programs.mjs'

/** The programs that control Firefox and WebKit, with the Debian packages that contain them. */
const PACKAGES = {
  'firefox-esr': ['firefox-esr'],
  // WebKit needs the second package to record sound.
  WebKitWebDriver: ['webkit2gtk-driver', 'gstreamer1.0-plugins-bad'],
  Xvfb: ['xvfb'],
}

/**
 * Installs the other browsers if they are missing, which only root on Debian can do. Elsewhere it throws an error that
 * lists the missing programs.
 */
export function ensureOtherBrowsers() {
  const missing = Object.entries(PACKAGES).filter(([program]) => !findProgram(program))
  if (missing.length === 0) return
  const programs = missing.map(([program]) => program).join(', ')
  const packages = missing.flatMap(([, names]) => names)
  installPackages(packages, `To open the dashboard in other browsers, install what is missing: ${programs}`)
}
