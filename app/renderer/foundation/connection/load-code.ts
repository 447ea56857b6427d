import { isFetchedAhead } from './fetched-ahead'

/**
 * Loads code or texts on first use, with a second attempt. While the server can't be reached at all it waits instead of
 * failing: what asked for the code goes on once the connection is back, and nothing around it is lost.
 */
export async function loadCode<Module>(load: () => Promise<Module>): Promise<Module> {
  let failures = 0
  while (true) {
    try {
      return await importCode(load)
    } catch (failure) {
      if (await isServerThere()) failures += 1
      else await new Promise((resolve) => setTimeout(resolve, 1000))
      if (failures === 2) throw failure
    }
  }
}

/**
 * One attempt. Firefox and Safari remember a file that they couldn't import until the page is loaded anew. So there the
 * import waits until the file has been fetched, and finds it in the browser's cache.
 */
export async function importCode<Module>(load: () => Promise<Module>): Promise<Module> {
  onTheirWay += 1
  try {
    return await importOnce(load)
  } finally {
    onTheirWay -= 1
  }
}

let onTheirWay = 0

/** Whether code or texts are on their way. */
export const isCodeLoading = () => onTheirWay > 0

async function importOnce<Module>(load: () => Promise<Module>): Promise<Module> {
  const isForgiving = /Chrome\//.test(globalThis.navigator?.userAgent)
  const file = isForgiving ? undefined : BUILT_IMPORT.exec(String(load))?.[1]
  // The desktop's own files are always there.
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
  if (await isFetchedAhead(file)) return
  const response = await fetch(file)
  await response.arrayBuffer()
  if (!response.ok) throw new Error(`${file} could not be loaded`)
}

/** As it stands in the built dashboard, with the name of the file. */
const BUILT_IMPORT = /\bimport\(.(\.\/[\w.-]+)/

/** A gateway in front of it may answer for a server that is away. The desktop's own files need none. */
function isServerThere(): Promise<boolean> {
  if (!location.protocol.startsWith('http')) return Promise.resolve(true)
  return fetch('/', { cache: 'no-store' }).then(
    ({ status }) => status < 500,
    () => false,
  )
}
