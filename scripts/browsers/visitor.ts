import { LocalBackend } from '../../backend/server'
import { storedSession } from '../../tests/sign-in'
import { type Browser, commanded, pressAt, typed } from './browser'

/** A sample has a picture that is gone, and one of the deleted products can't be deleted for good. */
const EXPECTED = /no-such-picture|gr-mug-2/

/** The owner of a workspace with a backend of its own, in one browser. */
export class Visitor {
  readonly browser: Browser
  readonly backend: LocalBackend
  /** Of the first fault. */
  picture?: Buffer

  private constructor(browser: Browser, backend: LocalBackend) {
    this.browser = browser
    this.backend = backend
  }

  static async arrive(browser: Browser, dashboard: string, language: string): Promise<Visitor> {
    const visitor = new Visitor(browser, await LocalBackend.start({ dashboard }))
    await visitor.open('/')
    await visitor.find('[type=password]')
    // Here no script of the dashboard writes something else.
    await browser.goto(`${visitor.backend.url}/tavelmir-icon.svg`)
    // WebKit speaks only the languages that its machine has.
    const stored = { ...storedSession(visitor.backend, 'owner'), 'tavelmir:language': language }
    await visitor.ask(`Object.assign(localStorage, ${JSON.stringify(stored)})`)
    return visitor
  }

  async leave() {
    await this.browser.close()
    await this.backend.stop()
  }

  /** The value of an expression in the page, mostly of `inPage`: see `in-page.js`. */
  ask<Value>(expression: string): Promise<Value> {
    return this.browser.ask(expression)
  }

  async open(path: string) {
    await this.browser.goto(this.backend.url + path)
  }

  /** Presses at a place, or on what a selector finds. */
  async press(target: string | { x: number; y: number }) {
    const place = typeof target === 'string' ? await this.find(target) : target
    await this.browser.act(pressAt(place))
  }

  async type(keys: string) {
    await this.browser.act(typed(keys))
  }

  /** Presses keys one by one, each with the control key. */
  async command(keys: string) {
    for (const key of keys) await this.browser.act(commanded(key))
  }

  /** Where something stands, once it is there. */
  find(selector: string): Promise<{ x: number; y: number }> {
    return this.ask(`inPage.find(${JSON.stringify(selector)})`)
  }

  /** Waits until everything is there, and tells what has gone wrong since the last look. Then there is a picture too. */
  async look(): Promise<string[]> {
    const found = await this.ask<string[]>('inPage.look()')
    const faults = found.filter((one) => !EXPECTED.test(one))
    if (faults.length > 0) this.picture ??= await this.browser.picture()
    return faults
  }
}
