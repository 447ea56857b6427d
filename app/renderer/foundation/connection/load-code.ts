/**
 * Loads code or texts on first use, with a second attempt. While the server can't be reached at all it waits instead of
 * failing: what asked for the code goes on once the connection is back, and nothing around it is lost.
 */
export async function loadCode<Module>(load: () => Promise<Module>): Promise<Module> {
  let failures = 0
  while (true) {
    try {
      return await load()
    } catch (failure) {
      if (await isServerThere()) failures += 1
      else await new Promise((resolve) => setTimeout(resolve, 1000))
      if (failures === 2) throw failure
    }
  }
}

/** A gateway in front of it may answer for a server that is away. The desktop's own files need none. */
function isServerThere(): Promise<boolean> {
  if (!location.protocol.startsWith('http')) return Promise.resolve(true)
  return fetch('/', { cache: 'no-store' }).then(
    ({ status }) => status < 500,
    () => false,
  )
}
