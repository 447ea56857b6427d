import { byteLength, type ToFrame, type WebchatConfig, type WebchatMessage } from './protocol'
import { openVisitorRecord, type WebchatPendingMessage, type WebchatVisitorState } from './visitor-record'

interface Options {
  /** Address of the channel in the public web-chat API, with a "/" at its end. */
  address: string
  /** Name of the visitor's record in the site's storage. */
  storageKey: string
  /** The snippet's `data-lang`. */
  lang: string | undefined
  emit: (message: ToFrame) => void
  onConfig: (config: WebchatConfig) => void
  /** Whether the widget still stands in the page: sites that swap their content throw it out unasked. */
  isPresent: () => boolean
}

/** Talks with the server for the visitor: one cycle at a time sends what is queued and reads what is new. */
export function followConversation({ address, storageKey, lang, emit, onConfig, isPresent }: Options) {
  const record = openVisitorRecord(storageKey)
  let config: WebchatConfig | undefined
  let isStopped = false
  let isBusy = false
  let timer: ReturnType<typeof setTimeout> | undefined

  /** Messages and cursor belong to the visitor with whose token they were read. */
  let reader: string | undefined
  let cursor: string | number = 0
  const messages = new Map<string, WebchatMessage>()

  /**
   * What was written on this page, where it has no locks: there another tab may overwrite the queue. Sending a message
   * twice does no harm, for the server knows it by its id.
   */
  let written: WebchatPendingMessage[] = []
  /** Waits for its turn among the tabs to be stored. */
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
        tellConfig()
      }
      const { token } = await session()
      const isAllTaken = await drain()
      await readMessages(token)
      emit({ type: 'messages', data: [...messages.values()] })
      isDone = true
      if (isAllTaken) status = 'ready'
    } catch (failure) {
      if (failure instanceof Refusal && failure.status === 401) await forget(failure.token).catch(() => {})
    }
    emit({ type: 'status', data: status })
    const settings = config?.settings
    if (settings) {
      // What was written since the queue was sent needn't wait for the next turn.
      const pause = record.read().pending.length ? 0 : settings.poll_interval_seconds
      timer = setTimeout(cycle, (isDone ? pause : settings.reconnect_delay_seconds) * 1000)
    }
    isBusy = false
  }

  function tellConfig() {
    if (config) emit({ type: 'config', data: { ...config, lang } })
  }

  /** Makes sure that there is a visitor. Of all tabs, one creates it. */
  async function session(): Promise<WebchatVisitorState> {
    if (!record.read().token) {
      await record.exclusive(':create', async () => {
        if (record.read().token) return
        const visitor = (await request('visitors', {})) as WebchatVisitorState
        // Without locks another tab may have been faster. Its visitor may have written already.
        await record.mutate((state) =>
          state.token ? state : { ...state, ...visitor, cursor: state.cursor ?? '0', pending: state.pending },
        )
      })
    }
    return record.read()
  }

  /** Sends what all tabs have queued. False when the server has refused a message for good: that one is dropped. */
  function drain(): Promise<boolean> {
    return record.exclusive(':drain', async () => {
      const { token, pending } = record.read()
      let isAllTaken = true
      for (const message of [...pending, ...pending.reduce(without, written)]) {
        try {
          await request('messages', message, token)
        } catch (failure) {
          if (!(failure instanceof Refusal && [400, 413, 422].includes(failure.status))) throw failure
          isAllTaken = false
        }
        written = without(written, message)
        await record.mutate((state) => ({ ...state, pending: without(state.pending, message) }))
      }
      return isAllTaken
    })
  }

  async function readMessages(token: string | undefined) {
    const answer = (await request(`messages?cursor=${reader === token ? cursor : 0}`, undefined, token)) as {
      messages?: WebchatMessage[]
      cursor?: string | number
    }
    if (reader !== token) {
      messages.clear()
      // Ids are unique within one conversation: without this the frame could take new messages for drawn ones.
      if (reader) emit({ type: 'messages', data: [] })
      reader = token
    }
    for (const message of answer.messages ?? []) messages.set(message.id, message)
    cursor = answer.cursor ?? cursor
    // Nothing waits for it, and without locks it isn't worth overwriting what another tab has just queued.
    if (navigator.locks)
      void record.mutate((state) =>
        state.token === token && isFurther(cursor, state.cursor) ? { ...state, cursor } : state,
      )
  }

  /** Another tab may have renewed the visitor long ago: only the refused one goes. What it hasn't sent stays. */
  function forget(token: string | undefined) {
    return record.mutate((state) => (token && state.token === token ? { cursor: '0', pending: state.pending } : state))
  }

  async function request(path: string, body?: object, token?: string): Promise<unknown> {
    const abort = new AbortController()
    const seconds = config?.settings?.request_timeout_seconds
    const timeout = seconds && setTimeout(() => abort.abort(), seconds * 1000)
    try {
      const response = await fetch(address + path, {
        method: body ? 'POST' : 'GET',
        headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
        body: body && JSON.stringify(body),
        credentials: 'omit',
        cache: 'no-store',
        signal: abort.signal,
      })
      if (!response.ok) throw new Refusal(response.status, token)
      return await response.json()
    } finally {
      clearTimeout(timeout)
    }
  }

  /** Queues a message, so that it outlives a lost connection and the page, and sends it. */
  async function send(text: unknown) {
    const limit = config?.settings?.message_max_bytes
    const content = typeof text === 'string' ? text.trim() : ''
    if (limit === undefined || !content || byteLength(content) > limit) return
    const message: WebchatPendingMessage = { client_message_id: randomId(), content }
    if (!navigator.locks) written.push(message)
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

  /** For a page that may not come back. */
  function keep() {
    record.mutateNow(queue)
  }

  return {
    cycle,
    send,
    keep,
    tellConfig,
    stop() {
      isStopped = true
      clearTimeout(timer)
      keep()
    },
    resume() {
      isStopped = false
      return cycle()
    },
  }
}

/** An answer that isn't a success, and the token that it was given to. */
class Refusal extends Error {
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

/** Compares cursors of any size, beyond what a number holds exactly. */
function isFurther(cursor: string | number, than: string | number = 0): boolean {
  const [one, other] = [String(cursor), String(than)]
  return one.length === other.length ? one > other : one.length > other.length
}

/** A random UUID, also on plain http pages, where the browser makes none. */
function randomId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  const hex = Array.from(bytes, (byte, index) => {
    const value = index === 6 ? (byte & 15) | 64 : index === 8 ? (byte & 63) | 128 : byte
    return value.toString(16).padStart(2, '0')
  }).join('')
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}
