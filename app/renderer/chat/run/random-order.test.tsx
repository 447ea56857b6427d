import { expect, it, vi } from 'vitest'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import type { ChatHistoryMessage } from '../chat-message'
import type { AgentEventPayload } from './agent-event'
import { readSession, useChatStore } from './chat-store'
import { ConversationSync } from './conversation-sync'
import { deduplicateRun } from './deduplicate-run'

const KEYS = ['agent:care:ws:direct:1', 'agent:care:ws:direct:2'] as const
const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** Reproducible random integers from 0 up to a limit. */
function dice(seed: number) {
  let state = seed + 1
  return (limit: number) => {
    state = (state * 48271) % 2147483647
    return state % limit
  }
}

/** A simulated server: agents answer one message after another, with unique words, over a connection that may be cut. */
class Server {
  isConnected = true
  readonly stored = new Map<string, ChatHistoryMessage[]>(KEYS.map((key) => [key, []]))
  /** The last output of failed runs, which the server doesn't store. */
  unstored = ''
  hear: (event: string, payload: object) => void = () => {}
  readonly #runs = new Map<string, string>()
  readonly #idle = new Map<string, Promise<void>>()
  readonly #roll: (limit: number) => number
  #line = 0
  #arrival = 0
  #count = 0

  constructor(roll: (limit: number) => number) {
    this.#roll = roll
  }

  cut() {
    this.isConnected = false
    this.#line += 1
  }

  async call(method: string, { sessionKey }: { sessionKey: string }) {
    await wait(this.#roll(30))
    const runId = this.#runs.get(sessionKey)
    const answer =
      method === 'chat.history' ? { messages: [...this.#of(sessionKey)] } : { isRunning: runId !== undefined, runId }
    return new Promise((resolve) => this.#deliver(() => resolve(answer)))
  }

  send(key: string, text: string) {
    this.#store(key, { role: 'user', content: text })
    this.#deliver(() => this.hear('chat', { type: 'message', sessionKey: key }))
    this.#idle.set(
      key,
      (this.#idle.get(key) ?? Promise.resolve()).then(() => this.#answer(key)),
    )
  }

  async #answer(key: string) {
    const run = ++this.#count
    const runId = `run ${run}`
    const tell = (type: string, payload: AgentEventPayload = {}) =>
      this.#deliver(() => this.hear('agent', { type, runId, agentId: 'care', sessionKey: key, payload }))
    this.#runs.set(key, runId)
    tell('run.started')
    let text = ''
    for (let step = this.#roll(7); step > 0; step--) {
      await wait(this.#roll(5) ? this.#roll(60) : 1500)
      const id = `${run}.${step}`
      if (this.#roll(3)) {
        text += `w${id} `
        tell('chunk', { content: `w${id} ` })
        continue
      }
      tell('tool.call', { id: `c${id}` })
      this.#store(key, { role: 'assistant', content: text, tool_calls: [{ id: `c${id}`, name: 'look' }] })
      text = ''
      await wait(this.#roll(300))
      this.#store(key, { role: 'tool', content: 'Seen', tool_call_id: `c${id}` })
      tell('tool.result', { id: `c${id}` })
    }
    const isFailing = this.#roll(5) === 0
    if (isFailing) this.unstored += text
    else if (text) this.#store(key, { role: 'assistant', content: text })
    this.#runs.delete(key)
    tell(isFailing ? 'run.failed' : 'run.completed')
  }

  #of(key: string) {
    return this.stored.get(key) ?? []
  }

  #store(key: string, message: ChatHistoryMessage) {
    const created_at = new Date(Date.now() + this.#of(key).length).toISOString()
    this.#of(key).push({ ...message, created_at })
  }

  /** Delivers events in order, each with a delay. Events in flight when the connection is cut are lost. */
  #deliver(arrive: () => void) {
    const line = this.#line
    this.#arrival = Math.max(this.#arrival + 1, Date.now() + this.#roll(30))
    setTimeout(() => line === this.#line && this.isConnected && arrive(), this.#arrival - Date.now())
  }
}

/** The words and tool calls on screen. */
function shown(key: string): string[] {
  const session = readSession(key)
  const { messages, run } = deduplicateRun(session.messages, session)
  const calls = [...messages.flatMap(({ toolDetails = [] }) => toolDetails), ...run.toolStream]
  const texts = [...messages.map(({ content }) => content), run.streamText ?? '']
  return [...calls.map(({ toolCallId }) => toolCallId), ...(texts.join(' ').match(/[qw]\d[\d.]*/g) ?? [])]
}

/** Simulates a user who writes, switches between two conversations and loses the connection. */
async function simulateUser(server: Server, roll: (limit: number) => number) {
  const conversation = new ConversationSync(server as unknown as GatewayClient)
  server.hear = (event, payload) =>
    event === 'agent' ? conversation.run.handle({ type: '', ...payload }) : conversation.handleChatEvent(payload)
  let key: string = KEYS[0]
  let leave = () => {}
  const show = () => {
    leave()
    conversation.open(key, 'care')
    leave = server.isConnected ? conversation.connect() : () => {}
  }
  const polling = setInterval(
    () => server.isConnected && readSession(key).isRunning && conversation.checkStatus(),
    2500,
  )
  let checksWithDuplicates = 0
  const passTime = async (milliseconds: number) => {
    for (let passed = 0; passed < milliseconds; passed += 50) {
      await vi.advanceTimersByTimeAsync(50)
      const words = shown(key)
      checksWithDuplicates = new Set(words).size < words.length ? checksWithDuplicates + 1 : 0
      expect(checksWithDuplicates, `${words} for a while`).toBeLessThan(6)
    }
  }

  show()
  for (let act = 0; act < 8; act++) {
    const choice = roll(10)
    if (choice < 6) {
      const content = `q${act}`
      conversation.addLocalMessage({ role: 'user', content, clientMessageId: content, isOptimistic: true })
      conversation.expectRun(key)
      server.send(key, content)
    } else if (choice < 8) {
      key = KEYS[roll(2)] ?? key
      show()
    } else {
      server.cut()
      show()
      await vi.advanceTimersByTimeAsync(100 + roll(3000))
      server.isConnected = true
      show()
    }
    await passTime(roll(2) ? roll(100) : roll(2500))
  }
  await passTime(30_000)
  for (const one of [key, ...KEYS]) {
    if (one !== key) {
      key = one
      show()
      await passTime(1000)
    }
    const stored = (server.stored.get(key) ?? []).filter(({ role }) => role !== 'tool')
    const calls = stored.flatMap(({ tool_calls = [] }) => tool_calls.map(({ id }) => id))
    expect(shown(key).filter((word) => !server.unstored.includes(`${word} `))).toEqual([
      ...calls,
      ...(stored
        .map(({ content }) => content)
        .join(' ')
        .match(/[qw]\d[\d.]*/g) ?? []),
    ])
    expect(readSession(key)).toMatchObject({ isRunning: false, streamText: null })
  }
  leave()
  clearInterval(polling)
}

// The timeout is high because 150 simulations take long on a busy machine.
it('shows everything exactly once, in any order of events', async () => {
  for (let seed = 0; seed < 150; seed++) {
    vi.useFakeTimers({ now: Date.UTC(2026, 2, 1) })
    useChatStore.setState({ sessions: new Map() })
    const roll = dice(seed)
    await simulateUser(new Server(roll), roll)
    vi.useRealTimers()
  }
}, 120_000)
