import { normalizeVersion } from '@/foundation/format/numbers'
import { isDesktop } from './addresses'

const RELOADED_FOR = 'tavelmir:reloaded_for'

/** Loads the dashboard that belongs to the server, once for each of its versions. */
export function reloadForNewVersion(serverVersion: string | undefined) {
  const version = normalizeVersion(serverVersion ?? '')
  const own = normalizeVersion(import.meta.env.VITE_APP_VERSION ?? '')
  if (isDesktop() || !version || !own || version === own) return
  if (localStorage.getItem(RELOADED_FOR) === version) return
  localStorage.setItem(RELOADED_FOR, version)
  location.reload()
}
