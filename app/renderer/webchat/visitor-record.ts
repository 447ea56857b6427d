/** The state of a visitor's chat in `localStorage`. All tabs of a site share it. */
export interface WebchatVisitorState {
  /** Missing until a visitor was created, and after the server has rejected it. */
  token?: string
  /** The highest cursor of all tabs. It is only informative: each page loads the conversation from the start. */
  cursor?: string | number
  /** Messages that the server hasn't accepted yet, in the order in which they were written. */
  pending: WebchatPendingMessage[]
}

export interface WebchatPendingMessage {
  client_message_id: string
  content: string
}

/**
 * In milliseconds. Browsers may need a moment to show other tabs what one tab has stored. If a lock were released
 * immediately, the next tab could work with the old record and overwrite the new one.
 */
const STORAGE_DELAY = 100

type Change = (state: WebchatVisitorState) => WebchatVisitorState

export function openVisitorRecord(key: string) {
  /** Replaces `localStorage` if that is blocked or full, until the page is closed. */
  let fallback: string | undefined
  let changedAt = 0

  function read(): WebchatVisitorState {
    let stored: Partial<WebchatVisitorState> | null = null
    try {
      stored = JSON.parse(fallback ?? localStorage.getItem(key) ?? '')
    } catch {}
    return { ...stored, pending: Array.isArray(stored?.pending) ? stored.pending : [] }
  }

  function write(state: WebchatVisitorState) {
    const text = JSON.stringify(state)
    try {
      // Once the fallback is used, the page stays with it, because it may have missed changes by other tabs.
      if (fallback === undefined) return localStorage.setItem(key, text)
    } catch {}
    fallback = text
  }

  /**
   * Runs an operation that must not run in two tabs at the same time. To avoid deadlocks, request ":create" and
   * ":drain" before the record's own lock, never while holding it.
   */
  async function exclusive<Result>(purpose: '' | ':create' | ':drain', operation: () => Result | Promise<Result>) {
    const release = await lock(key + purpose)
    try {
      return await operation()
    } finally {
      const rest = changedAt + STORAGE_DELAY - Date.now()
      if (rest > 0) setTimeout(release, rest)
      else release()
    }
  }

  /** Changes the record without waiting for other tabs. Only for a page that is about to close. */
  function mutateNow(change: Change): WebchatVisitorState {
    const before = read()
    const state = change(before)
    if (state !== before) write(state)
    // A lost cursor does no harm, so it needs no delay.
    if (state.token !== before.token || state.pending !== before.pending) changedAt = Date.now()
    return state
  }

  function mutate(change: Change): Promise<WebchatVisitorState> {
    return exclusive('', () => mutateNow(change))
  }

  return { read, exclusive, mutate, mutateNow }
}

/** Requests a Web Lock and resolves with the function that releases it. */
function lock(name: string): Promise<() => void> {
  return new Promise((resolve) => {
    // Continue without a lock if the browser provides none: on pages without HTTPS, or if storage is blocked.
    Promise.resolve()
      .then(() => navigator.locks.request(name, () => new Promise<void>((release) => resolve(release))))
      .catch(() => resolve(() => {}))
  })
}
