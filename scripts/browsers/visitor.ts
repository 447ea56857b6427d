import { LocalBackend } from '../../backend/server'
import { storedSession } from '../../tests/sign-in'
import { type Browser, clickActions, keyActions, shortcutActions } from './browser'

/**
 * The sample data causes these errors on purpose: a picture is missing, and a deleted product can't be deleted
 * permanently.
 */
const EXPECTED = /no-such-picture|gr-mug-2/

/** The owner of a workspace in one browser, with a separate backend. */
export class Visitor {
  readonly browser: Browser
  readonly backend: LocalBackend
  /** A screenshot of the first error. */
  screenshot?: Buffer

  private constructor(browser: Browser, backend: LocalBackend) {
    this.browser = browser
    this.backend = backend
  }

  static async start(browser: Browser, dashboard: string, language: string): Promise<Visitor> {
    const visitor = new Visitor(browser, await LocalBackend.start({ dashboard }))
    await visitor.open('/')
    await visitor.find('[type=password]')
    // This page has no scripts of the dashboard, which could overwrite the values.
    await browser.goto(`${visitor.backend.url}/tavelmir-icon.svg`)
    // The language is stored, because WebKit only supports those that are installed on its machine.
    const stored = { ...storedSession(visitor.backend, 'owner'), 'tavelmir:language': language }
    await visitor.evaluate(`Object.assign(localStorage, ${JSON.stringify(stored)})`)
    return visitor
  }

  async close() {
    await this.browser.close()
    await this.backend.stop()
  }

  /** Evaluates an expression in the page, usually a call of `inPage`: see `in-page.js`. */
  evaluate<Value>(expression: string): Promise<Value> {
    return this.browser.evaluate(expression)
  }

  async open(path: string) {
    await this.browser.goto(this.backend.url + path)
  }

  /** Clicks at a position, or on the element that a selector finds. */
  async click(target: string | { x: number; y: number }) {
    const position = typeof target === 'string' ? await this.find(target) : target
    await this.browser.act(clickActions(position))
  }

  async type(keys: string) {
    await this.browser.act(keyActions(keys))
  }

  /** Presses the keys one by one, each together with the Control key. */
  async typeWithControl(keys: string) {
    for (const key of keys) await this.browser.act(shortcutActions(key))
  }

  /** Waits for an element and returns its position. */
  find(selector: string): Promise<{ x: number; y: number }> {
    return this.evaluate(`inPage.findElement(${JSON.stringify(selector)})`)
  }

  /**
   * Waits until everything is loaded, and returns the errors since the last call. Takes a screenshot of the first one.
   */
  async settle(): Promise<string[]> {
    const found = await this.evaluate<string[]>('inPage.findErrors()')
    const errors = found.filter((one) => !EXPECTED.test(one))
    if (errors.length > 0) this.screenshot ??= await this.browser.screenshot()
    return errors
  }
}
