/** What a visitor's browser keeps of a chat. All tabs of a site share it. */
export interface WebchatVisitorState {
  /** Absent until a visitor exists, and after the server has refused it. */
  token?: string
  /** The furthest that any tab has read. Each page reads from the start again, so nothing depends on it. */
  cursor?: string | number
  /** What the server hasn't taken yet, in the order in which it was written. */
  pending: WebchatPendingMessage[]
}

export interface WebchatPendingMessage {
  client_message_id: string
  content: string
}

/**
 * Milliseconds. Browsers show other tabs a moment later what one has stored. A lock let go at once would let the next
 * tab work on the old record and overwrite the new one.
 */
const REACHES_OTHER_TABS = 100

type Change = (state: WebchatVisitorState) => WebchatVisitorState

export function openVisitorRecord(key: string) {
  /** Stands in for the storage where that is blocked or full, until the page goes. */
  let kept: string | undefined
  let changedAt = 0

  function read(): WebchatVisitorState {
    let stored: Partial<WebchatVisitorState> | null = null
    try {
      stored = JSON.parse(kept ?? localStorage.getItem(key) ?? '')
    } catch {}
    return { ...stored, pending: Array.isArray(stored?.pending) ? stored.pending : [] }
  }

  function write(state: WebchatVisitorState) {
    const text = JSON.stringify(state)
    try {
      // Once apart from the other tabs, the page stays so: it no longer knows what they have changed.
      if (kept === undefined) return localStorage.setItem(key, text)
    } catch {}
    kept = text
  }

  /**
   * Runs an operation that no other tab may run at the same time. "create" and "drain" are taken before the record's
   * own lock, never within it.
   */
  async function exclusive<Result>(purpose: '' | ':create' | ':drain', operation: () => Result | Promise<Result>) {
    const release = await lock(key + purpose)
    try {
      return await operation()
    } finally {
      const rest = changedAt + REACHES_OTHER_TABS - Date.now()
      if (rest > 0) setTimeout(release, rest)
      else release()
    }
  }

  /** Without waiting for other tabs: only for a page that goes, which has no time for that. */
  function mutateNow(change: Change): WebchatVisitorState {
    const before = read()
    const state = change(before)
    if (state !== before) write(state)
    // The cursor may get lost.
    if (state.token !== before.token || state.pending !== before.pending) changedAt = Date.now()
    return state
  }

  function mutate(change: Change): Promise<WebchatVisitorState> {
    return exclusive('', () => mutateNow(change))
  }

  return { read, exclusive, mutate, mutateNow }
}

/** Resolves with what lets the lock go. */
function lock(name: string): Promise<() => void> {
  return new Promise((resolve) => {
    // Plain http pages have no locks, and where storage is blocked they are refused: it goes on without.
    Promise.resolve()
      .then(() => navigator.locks.request(name, () => new Promise<void>((release) => resolve(release))))
      .catch(() => resolve(() => {}))
  })
}
