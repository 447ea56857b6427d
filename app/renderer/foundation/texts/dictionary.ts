import { formatNumber } from '../format/numbers'

/** Texts by key. Groups can be nested. */
export interface TextGroup {
  [key: string]: string | TextGroup
}

type Values = Record<string, unknown>

/** The texts of each namespace. */
export type TextsByNamespace = Record<string, TextGroup>

/** The values of placeholders that every text can use. */
const COMMON_VALUES: Values = { brand: 'Tavelmir' }

/** Finds texts by key and fills in their placeholders. */
export class Dictionary {
  #read: (language: string) => Promise<TextsByNamespace>
  #texts = new Map<string, TextsByNamespace>()
  #loading = new Map<string, Promise<boolean>>()
  #listeners = new Set<() => void>()
  #language: string

  /** `read` loads all texts of a language. */
  constructor(language: string, read: (language: string) => Promise<TextsByNamespace>) {
    this.#language = language
    this.#read = read
  }

  get language(): string {
    return this.#language
  }

  /** Calls the listener after each change of the language. Returns a function that unsubscribes. */
  readonly subscribe = (listener: () => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  has(namespace: string, language = this.#language): boolean {
    return this.#texts.get(language)?.[namespace] !== undefined
  }

  add(language: string, texts: TextsByNamespace) {
    this.#texts.set(language, { ...this.#texts.get(language), ...texts })
  }

  /**
   * Loads all texts of a language once. Returns the same promise each time, so that a component can wait for it. The
   * promise never rejects, but resolves with false if the texts couldn't be loaded.
   */
  load(language = this.#language): Promise<boolean> {
    const known = this.#loading.get(language)
    if (known) return known
    const loading = this.#read(language).then(
      (texts) => {
        this.add(language, texts)
        return true
      },
      () => false,
    )
    this.#loading.set(language, loading)
    return loading
  }

  /** Returns false, and keeps the previous language, if the texts can't be loaded. */
  async change(language: string): Promise<boolean> {
    if (!(await this.load(language))) {
      // Otherwise another attempt would fail without a request.
      this.#loading.delete(language)
      return false
    }
    this.#language = language
    for (const listener of this.#listeners) listener()
    return true
  }

  /** The text of a key, which may name its namespace: `orders:saved`. */
  find(key: string, values: Values = {}, namespace = 'common'): string | undefined {
    const colon = key.indexOf(':')
    const from = colon < 0 ? namespace : key.slice(0, colon)
    const texts = this.#texts.get(this.#language)?.[from]
    const path = key.slice(colon + 1)
    const text = texts && (this.#plural(texts, path, values.count) ?? textAt(texts, path))
    return text === undefined ? undefined : this.#fill(text, values)
  }

  /** Like `find`, but falls back to `defaultValue`, or to the key itself. */
  t(key: string, values: Values & { defaultValue?: string } = {}, namespace?: string): string {
    const { defaultValue } = values
    return (
      this.find(key, values, namespace) ??
      (defaultValue === undefined ? key.slice(key.indexOf(':') + 1) : this.#fill(defaultValue, values))
    )
  }

  /**
   * Keeps placeholders without a value: some texts explain `{{.Event}}` to users. Numbers are formatted for the
   * language: "122.000", "1,5".
   */
  #fill(text: string, values: Values): string {
    if (!text.includes('{{')) return text
    return text.replace(/\{\{([^{}]+)\}\}/g, (placeholder, given: string) => {
      const name = given.trim()
      const from = Object.hasOwn(values, name) ? values : COMMON_VALUES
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

/** The name of a text or a group may contain dots itself. */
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
