import { isPreloaded } from './preloaded-files'

/**
 * Loads code or texts on demand, and tries a second time if that fails: `importWithRetry(() => import('./editor'))`.
 * While the server can't be reached, it waits instead of failing, so that the screen continues after the reconnect.
 */
export async function importWithRetry<Module>(load: () => Promise<Module>): Promise<Module> {
  let failures = 0
  while (true) {
    try {
      return await importChunk(load)
    } catch (failure) {
      if (await isServerReachable()) failures += 1
      else await new Promise((resolve) => setTimeout(resolve, 1000))
      if (failures === 2) throw failure
    }
  }
}

/** Like `importWithRetry`, but makes a single attempt. */
export async function importChunk<Module>(load: () => Promise<Module>): Promise<Module> {
  runningImports += 1
  try {
    return await importOnce(load)
  } finally {
    runningImports -= 1
  }
}

let runningImports = 0

/** Whether code or texts are being loaded. */
export const isImporting = () => runningImports > 0

/**
 * After a failed import, Firefox and Safari don't request the file again until the page is reloaded. So there the file
 * is fetched first, and the import finds it in the browser's cache.
 */
async function importOnce<Module>(load: () => Promise<Module>): Promise<Module> {
  const retriesImports = /Chrome\//.test(globalThis.navigator?.userAgent)
  const file = retriesImports ? undefined : BUILT_IMPORT.exec(String(load))?.[1]
  // The files of the desktop app are local.
  if (file && location.protocol.startsWith('http')) await fetchOnce(new URL(file, import.meta.url))
  return load()
}

const fetched = new Map<string, Promise<void>>()

function fetchOnce(file: URL): Promise<void> {
  const known = fetched.get(file.href) ?? fetchFile(file)
  fetched.set(file.href, known)
  known.catch(() => fetched.delete(file.href))
  return known
}

async function fetchFile(file: URL) {
  if (await isPreloaded(file)) return
  const response = await fetch(file)
  await response.arrayBuffer()
  if (!response.ok) throw new Error(`${file} could not be loaded`)
}

/** Finds the file name of an import in the built code. */
const BUILT_IMPORT = /\bimport\(.(\.\/[\w.-]+)/

/**
 * Whether the server can be reached. A status of 500 or above may come from a proxy in front of it. The desktop app's
 * files are local.
 */
function isServerReachable(): Promise<boolean> {
  if (!location.protocol.startsWith('http')) return Promise.resolve(true)
  return fetch('/', { cache: 'no-store' }).then(
    ({ status }) => status < 500,
    () => false,
  )
}
