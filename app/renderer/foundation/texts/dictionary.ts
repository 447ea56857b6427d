import { formatNumber } from '../format/numbers'

/** Texts by key, in groups. */
export interface TextGroup {
  [key: string]: string | TextGroup
}

type Values = Record<string, unknown>

interface Spoken {
  language: string
  namespace: string
}

/** Filled into every text that asks for them. */
const ALWAYS: Values = { brand: 'Tavelmir' }

/** Finds texts and fills in their values. It loads each namespace on first use, in the language in use. */
export class Dictionary {
  #read: (spoken: Spoken) => Promise<TextGroup>
  #loaded = new Map<string, TextGroup>()
  #loading = new Map<string, Promise<void>>()
  #listeners = new Set<() => void>()
  #language: string

  constructor(language: string, read: (spoken: Spoken) => Promise<TextGroup>) {
    this.#language = language
    this.#read = read
  }

  get language(): string {
    return this.#language
  }

  /** Told when another language speaks. */
  readonly subscribe = (listener: () => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  has(namespace: string, language = this.#language): boolean {
    return this.#loaded.has(`${language}/${namespace}`)
  }

  add(language: string, namespace: string, texts: TextGroup) {
    this.#loaded.set(`${language}/${namespace}`, texts)
  }

  /**
   * The same promise until it is settled, which lets a component wait for it. It never rejects: a namespace that can't
   * be loaded stays missing, and isn't asked for again before the page is reloaded.
   */
  load(namespaces: readonly string[], language = this.#language): Promise<void> | undefined {
    const missing = namespaces.filter((namespace) => !this.#isSettled(language, namespace))
    if (missing.length === 0) return
    const id = `${language}/${missing.join()}`
    const known = this.#loading.get(id)
    if (known) return known
    const all = Promise.all(missing.map((namespace) => this.#loadOne(language, namespace))).then(() => {})
    this.#loading.set(id, all)
    return all
  }

  #failed = new Set<string>()

  #isSettled(language: string, namespace: string): boolean {
    return this.has(namespace, language) || this.#failed.has(`${language}/${namespace}`)
  }

  #loadOne(language: string, namespace: string): Promise<void> {
    const id = `${language}/${namespace}`
    const known = this.#loading.get(id)
    if (known) return known
    const one = this.#read({ language, namespace }).then(
      (texts) => this.add(language, namespace, texts),
      () => {
        this.#failed.add(id)
      },
    )
    this.#loading.set(id, one)
    return one
  }

  /** All that was spoken so far is loaded first, so that no screen falls silent. */
  async change(language: string) {
    const spoken = [...this.#loaded.keys()].flatMap((id) => {
      const [of, namespace = ''] = id.split('/')
      return of === this.#language ? [namespace] : []
    })
    await this.load(spoken, language)
    this.#language = language
    for (const listener of this.#listeners) listener()
  }

  /** The text of a key, which may name its namespace: `orders:saved`. */
  find(key: string, values: Values = {}, namespace = 'common'): string | undefined {
    const colon = key.indexOf(':')
    const from = colon < 0 ? namespace : key.slice(0, colon)
    const texts = this.#loaded.get(`${this.#language}/${from}`)
    const path = key.slice(colon + 1)
    const text = texts && (this.#plural(texts, path, values.count) ?? textAt(texts, path))
    return text === undefined ? undefined : this.#fill(text, values)
  }

  /** Without a text the key itself says at least something. */
  t(key: string, values: Values & { defaultValue?: string } = {}, namespace?: string): string {
    const { defaultValue } = values
    return (
      this.find(key, values, namespace) ??
      (defaultValue === undefined ? key.slice(key.indexOf(':') + 1) : this.#fill(defaultValue, values))
    )
  }

  /**
   * A placeholder that nobody fills is part of the text: some texts explain `{{.Event}}` to their readers. Numbers are
   * written as the language does it: "122.000", "1,5".
   */
  #fill(text: string, values: Values): string {
    if (!text.includes('{{')) return text
    return text.replace(/\{\{([^{}]+)\}\}/g, (placeholder, given: string) => {
      const name = given.trim()
      const from = Object.hasOwn(values, name) ? values : ALWAYS
      if (!Object.hasOwn(from, name)) return placeholder
      const value = from[name]
      return typeof value === 'number' ? formatNumber(value, this.#language) : String(value ?? '')
    })
  }

  #plural(texts: TextGroup, path: string, count: unknown): string | undefined {
    if (typeof count !== 'number') return
    return (
      textAt(texts, `${path}_${new Intl.PluralRules(this.#language).select(count)}`) ?? textAt(texts, `${path}_other`)
    )
  }
}

/** A name within a group may hold dots itself. */
function textAt(group: TextGroup, path: string): string | undefined {
  const own = Object.hasOwn(group, path) ? group[path] : undefined
  if (typeof own === 'string') return own
  for (let dot = path.indexOf('.'); dot > 0; dot = path.indexOf('.', dot + 1)) {
    const name = path.slice(0, dot)
    const inner = Object.hasOwn(group, name) ? group[name] : undefined
    const text = typeof inner === 'object' ? textAt(inner, path.slice(dot + 1)) : undefined
    if (text !== undefined) return text
  }
}
