import { connect, createServer, type Server, type Socket } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'

interface Line {
  /** The latency of a request and its response together, in milliseconds. */
  roundTrip: number
  bitsPerSecond: number
}

const ESTABLISHED = Buffer.from([5, 0, 0, 1, 0, 0, 0, 0, 0, 0])

/**
 * A SOCKS 5 proxy that simulates a distant server: opening a connection takes a round trip, as does each request, and
 * all connections share the bandwidth. The browser's own throttling only slows down requests, but not the opening of
 * connections or WebSocket messages.
 */
export class SlowNetworkProxy {
  #line: Line
  #server: Server
  /** When each direction will have sent all of its data. */
  #busyUntil = { up: 0, down: 0 }

  private constructor(line: Line) {
    this.#line = line
    this.#server = createServer({ noDelay: true }, (browser) => this.#accept(browser))
  }

  static async open(line: Line): Promise<SlowNetworkProxy> {
    const proxy = new SlowNetworkProxy(line)
    await new Promise<void>((resolve) => proxy.#server.listen(0, '127.0.0.1', resolve))
    return proxy
  }

  /** For the `proxy` option of a browser context. */
  get url(): string {
    const address = this.#server.address()
    return `socks5://127.0.0.1:${typeof address === 'object' && address?.port}`
  }

  close() {
    this.#server.close()
  }

  #accept(browser: Socket) {
    browser.on('error', () => browser.destroy())
    browser.once('data', () => {
      browser.write(Buffer.from([5, 0]))
      browser.once('data', (request) => {
        browser.pause()
        const server = connect({ host: '127.0.0.1', port: request.readUInt16BE(request.length - 2), noDelay: true })
        server.on('error', () => browser.destroy())
        setTimeout(() => {
          this.#pipe(browser, server, 'up')
          this.#pipe(server, browser, 'down')
          browser.write(ESTABLISHED)
        }, this.#line.roundTrip)
      })
    })
  }

  #pipe(from: Socket, to: Socket, direction: 'up' | 'down') {
    let previous = Promise.resolve()
    const pass = (bytes: number, arrive: () => void) => {
      const due = this.#arrivalOf(bytes, direction)
      previous = previous.then(async () => {
        const left = due - performance.now()
        if (left > 0) await wait(left)
        arrive()
      })
    }
    from.on('data', (data) => {
      for (let at = 0; at < data.length; at += PACKET) {
        const packet = data.subarray(at, at + PACKET)
        pass(packet.length, () => to.write(packet))
      }
    })
    from.on('close', () => pass(0, () => to.end()))
    from.resume()
  }

  #arrivalOf(bytes: number, direction: 'up' | 'down'): number {
    const sent = Math.max(performance.now(), this.#busyUntil[direction]) + (bytes * 8000) / this.#line.bitsPerSecond
    this.#busyUntil[direction] = sent
    return sent + this.#line.roundTrip / 2
  }
}

/** The packet size in bytes. Responses are sent in packets, so that several can arrive in parallel. */
const PACKET = 1460
