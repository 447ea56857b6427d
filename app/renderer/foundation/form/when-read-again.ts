import type { Query, QueryCache } from '@tanstack/react-query'

/** Resolves once the screen shows all that a change has made stale: at once, but for what couldn't be read. */
export async function whenReadAgain(cache: QueryCache): Promise<void> {
  const unread = cache.findAll({ type: 'active', predicate: isUnread })
  if (unread.length > 0)
    await new Promise<void>((resolve) => {
      const stop = cache.subscribe(() => {
        if (unread.some(isUnread)) return
        stop()
        resolve()
      })
    })
  // What the cache has told by now is drawn before this.
  await new Promise((resolve) => setTimeout(resolve))
}

/** The cache marks what became old until it is read, and a failed reading by its error. */
function isUnread({ state }: Query): boolean {
  return state.isInvalidated && state.status === 'error'
}
