import { byteLength, type ToFrame, type WebchatConfig, type WebchatMessage } from './protocol'
import { openVisitorRecord, type WebchatPendingMessage, type WebchatVisitorState } from './visitor-record'

interface Options {
  /** The channel's URL in the public web-chat API, with a trailing slash. */
  apiUrl: string
  /** The key of the visitor's record in the site's `localStorage`. */
  storageKey: string
  /** `data-lang` of the script tag. */
  lang: string | undefined
  emit: (message: ToFrame) => void
  onConfig: (config: WebchatConfig) => void
  /** Whether the widget is still in the document. Sites that replace their content may remove it. */
  isPresent: () => boolean
}

/** Keeps a visitor's conversation in sync with the server. Each cycle sends queued messages, then loads new ones. */
export function followConversation({ apiUrl, storageKey, lang, emit, onConfig, isPresent }: Options) {
  const record = openVisitorRecord(storageKey)
  let config: WebchatConfig | undefined
  let isStopped = false
  let isBusy = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** The token with which messages and cursor were loaded. They are discarded when the visitor changes. */
  let readerToken: string | undefined
  let cursor: string | number = 0
  const messages = new Map<string, WebchatMessage>()

  /**
   * Messages from this page, only used without Web Locks: there another tab may overwrite the queue. Sending a message
   * twice does no harm, because the server detects duplicates by their id.
   */
  let pendingWithoutLocks: WebchatPendingMessage[] = []
  /** Messages that wait for the record's lock to be stored. */
  let unstored: WebchatPendingMessage[] = []

  async function cycle() {
    if (isStopped || isBusy || !isPresent()) return
    isBusy = true
    clearTimeout(timer)
    let status: 'ready' | 'error' = 'error'
    let isDone = false
    try {
      if (!config) {
        config = (await request('config')) as WebchatConfig
        onConfig(config)
        emitConfig()
      }
      const { token } = await session()
      const isAllAccepted = await drain()
      await loadMessages(token)
      emit({ type: 'messages', data: [...messages.values()] })
      isDone = true
      if (isAllAccepted) status = 'ready'
    } catch (failure) {
      if (failure instanceof ErrorResponse && failure.status === 401) await resetVisitor(failure.token).catch(() => {})
    }
    emit({ type: 'status', data: status })
    const settings = config?.settings
    if (settings) {
      // Messages may have been queued while this cycle was running. They are sent immediately.
      const pause = record.read().pending.length ? 0 : settings.poll_interval_seconds
      timer = setTimeout(cycle, (isDone ? pause : settings.reconnect_delay_seconds) * 1000)
    }
    isBusy = false
  }

  function emitConfig() {
    if (config) emit({ type: 'config', data: { ...config, lang } })
  }

  /** Creates a visitor if there is none yet. A lock ensures that only one tab does so. */
  async function session(): Promise<WebchatVisitorState> {
    if (!record.read().token) {
      await record.exclusive(':create', async () => {
        if (record.read().token) return
        const visitor = (await request('visitors', {})) as WebchatVisitorState
        // Without Web Locks another tab may have been faster. Keep its visitor, who may have sent messages already.
        await record.mutate((state) =>
          state.token ? state : { ...state, ...visitor, cursor: state.cursor ?? '0', pending: state.pending },
        )
      })
    }
    return record.read()
  }

  /** Sends the queued messages of all tabs. Returns false if the server rejected any: those are dropped. */
  function drain(): Promise<boolean> {
    return record.exclusive(':drain', async () => {
      const { token, pending } = record.read()
      let isAllAccepted = true
      for (const message of [...pending, ...pending.reduce(without, pendingWithoutLocks)]) {
        try {
          await request('messages', message, token)
        } catch (failure) {
          if (!(failure instanceof ErrorResponse && [400, 413, 422].includes(failure.status))) throw failure
          isAllAccepted = false
        }
        pendingWithoutLocks = without(pendingWithoutLocks, message)
        await record.mutate((state) => ({ ...state, pending: without(state.pending, message) }))
      }
      return isAllAccepted
    })
  }

  async function loadMessages(token: string | undefined) {
    const response = (await request(`messages?cursor=${readerToken === token ? cursor : 0}`, undefined, token)) as {
      messages?: WebchatMessage[]
      cursor?: string | number
    }
    if (readerToken !== token) {
      messages.clear()
      // Ids are only unique within one conversation: the frame could mistake new messages for known ones.
      if (readerToken) emit({ type: 'messages', data: [] })
      readerToken = token
    }
    for (const message of response.messages ?? []) messages.set(message.id, message)
    cursor = response.cursor ?? cursor
    // Without Web Locks, storing the cursor isn't worth the risk of overwriting another tab's queue.
    if (navigator.locks)
      void record.mutate((state) =>
        state.token === token && isNewerCursor(cursor, state.cursor) ? { ...state, cursor } : state,
      )
  }

  /** Removes a rejected token, unless another tab has replaced it already. Unsent messages are kept. */
  function resetVisitor(token: string | undefined) {
    return record.mutate((state) => (token && state.token === token ? { cursor: '0', pending: state.pending } : state))
  }

  async function request(path: string, body?: object, token?: string): Promise<unknown> {
    const abort = new AbortController()
    const seconds = config?.settings?.request_timeout_seconds
    const timeout = seconds && setTimeout(() => abort.abort(), seconds * 1000)
    try {
      const response = await fetch(apiUrl + path, {
        method: body ? 'POST' : 'GET',
        headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
        body: body && JSON.stringify(body),
        credentials: 'omit',
        cache: 'no-store',
        signal: abort.signal,
      })
      if (!response.ok) throw new ErrorResponse(response.status, token)
      return await response.json()
    } finally {
      clearTimeout(timeout)
    }
  }

  /** Queues a message, so that it survives a lost connection or a page change, and sends it. */
  async function send(text: unknown) {
    const limit = config?.settings?.message_max_bytes
    const content = typeof text === 'string' ? text.trim() : ''
    if (limit === undefined || !content || byteLength(content) > limit) return
    const message: WebchatPendingMessage = { client_message_id: randomId(), content }
    if (!navigator.locks) pendingWithoutLocks.push(message)
    unstored.push(message)
    try {
      await record.mutate(queue)
    } catch {
      return emit({ type: 'status', data: 'error' })
    }
    await cycle()
  }

  function queue(state: WebchatVisitorState): WebchatVisitorState {
    if (!unstored.length) return state
    const pending = [...state.pending, ...unstored]
    unstored = []
    return { ...state, pending }
  }

  /** Stores unsent messages synchronously, because the page may be about to close. */
  function storeUnsent() {
    record.mutateNow(queue)
  }

  return {
    cycle,
    send,
    storeUnsent,
    emitConfig,
    stop() {
      isStopped = true
      clearTimeout(timer)
      storeUnsent()
    },
    resume() {
      isStopped = false
      return cycle()
    },
  }
}

/** An error response, with the token of its request. */
class ErrorResponse extends Error {
  constructor(
    readonly status: number,
    readonly token?: string,
  ) {
    super()
  }
}

function without(messages: WebchatPendingMessage[], { client_message_id }: WebchatPendingMessage) {
  return messages.filter((one) => one.client_message_id !== client_message_id)
}

/** Compares cursors as strings, because they may exceed the safe integers. */
function isNewerCursor(cursor: string | number, than: string | number = 0): boolean {
  const [one, other] = [String(cursor), String(than)]
  return one.length === other.length ? one > other : one.length > other.length
}

/** Returns a random UUID. `crypto.randomUUID` doesn't exist on pages without HTTPS. */
function randomId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  const hex = Array.from(bytes, (byte, index) => {
    const value = index === 6 ? (byte & 15) | 64 : index === 8 ? (byte & 63) | 128 : byte
    return value.toString(16).padStart(2, '0')
  }).join('')
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}
