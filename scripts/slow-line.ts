import { connect, createServer, type Server, type Socket } from 'node:net'
import { setTimeout as wait } from 'node:timers/promises'

interface Line {
  /** Milliseconds from a question to its answer, beside what the answer itself takes. */
  roundTrip: number
  bitsPerSecond: number
}

const ESTABLISHED = Buffer.from([5, 0, 0, 1, 0, 0, 0, 0, 0, 0])

/**
 * A proxy (SOCKS 5) that makes everything behind it as far away as a server overseas: opening a connection takes a round
 * trip, as does each question on it, and all connections share the width of the line. The browser itself can only slow
 * down requests, neither connections nor what goes over sockets.
 */
export class SlowLine {
  #line: Line
  #server: Server
  /** When each direction of the line has carried all that it was given so far. */
  #free = { up: 0, down: 0 }

  private constructor(line: Line) {
    this.#line = line
    this.#server = createServer({ noDelay: true }, (browser) => this.#greet(browser))
  }

  static async open(line: Line): Promise<SlowLine> {
    const slow = new SlowLine(line)
    await new Promise<void>((resolve) => slow.#server.listen(0, '127.0.0.1', resolve))
    return slow
  }

  /** For the `proxy` of a browser's context. */
  get address(): string {
    const address = this.#server.address()
    return `socks5://127.0.0.1:${typeof address === 'object' && address?.port}`
  }

  close() {
    this.#server.close()
  }

  #greet(browser: Socket) {
    browser.on('error', () => browser.destroy())
    browser.once('data', () => {
      browser.write(Buffer.from([5, 0]))
      browser.once('data', (wish) => {
        browser.pause()
        const server = connect({ host: '127.0.0.1', port: wish.readUInt16BE(wish.length - 2), noDelay: true })
        server.on('error', () => browser.destroy())
        setTimeout(() => {
          this.#carry(browser, server, 'up')
          this.#carry(server, browser, 'down')
          browser.write(ESTABLISHED)
        }, this.#line.roundTrip)
      })
    })
  }

  #carry(from: Socket, to: Socket, direction: 'up' | 'down') {
    let former = Promise.resolve()
    const pass = (bytes: number, arrive: () => void) => {
      const due = this.#arrivalOf(bytes, direction)
      former = former.then(async () => {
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
    const sent = Math.max(performance.now(), this.#free[direction]) + (bytes * 8000) / this.#line.bitsPerSecond
    this.#free[direction] = sent
    return sent + this.#line.roundTrip / 2
  }
}

/** What a line carries at once, so that answers arrive side by side. */
const PACKET = 1460
