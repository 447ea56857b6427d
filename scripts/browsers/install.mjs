import { findProgram, installPackages } from '../programs.mjs'

/** The programs that drive Firefox and WebKit, and the packages of Debian that bring them. */
const PACKAGES = {
  'firefox-esr': ['firefox-esr'],
  // WebKit records by the second one.
  WebKitWebDriver: ['webkit2gtk-driver', 'gstreamer1.0-plugins-bad'],
  Xvfb: ['xvfb'],
}

/** Finds the other browsers or, as root on Debian, installs them. Says what is missing where neither works. */
export function ensureOtherBrowsers() {
  const missing = Object.entries(PACKAGES).filter(([program]) => !findProgram(program))
  if (missing.length === 0) return
  const programs = missing.map(([program]) => program).join(', ')
  const packages = missing.flatMap(([, names]) => names)
  installPackages(packages, `To open the dashboard in other browsers, install what is missing: ${programs}`)
}
