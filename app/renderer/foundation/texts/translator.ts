import i18next, { type BackendModule } from 'i18next'
import { initReactI18next } from 'react-i18next'
import { loadCode } from '../connection/load-code'
import { STORAGE_KEYS } from '../session/storage-keys'

/**
 * Texts by namespace. Each English file adds its own to this record, which gives every key its type:
 * `declare module '@/foundation/texts/translator' { interface TextNamespaces { orders: typeof texts } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the files in texts/
export interface TextNamespaces {}

export type Namespace = keyof TextNamespaces & string
export type Language = 'en' | 'vi'

/** Each language by its own name. */
export const LANGUAGES: [Language, string][] = [
  ['en', 'English'],
  ['vi', 'Tiếng Việt'],
]

/** The same keys with texts of another language: a missing or an invented one does not compile. */
export type SameTexts<Texts> = { [Key in keyof Texts]: Texts[Key] extends string ? string : SameTexts<Texts[Key]> }

/** The keys of one namespace, groups joined by dots; `rows_one` and `rows_other` are both reached as `rows`. */
export type TextKey<Name extends Namespace> = WithoutPlural<PathOf<TextNamespaces[Name]>>

/** The keys of all namespaces, as `namespace:key`. */
export type FullTextKey = { [Name in Namespace]: `${Name}:${TextKey<Name>}` }[Namespace]

export type TextValues = Record<string, unknown> & { count?: number }

type PathOf<Texts> = {
  [Key in keyof Texts & string]: Texts[Key] extends string ? Key : `${Key}.${PathOf<Texts[Key]>}`
}[keyof Texts & string]

type WithoutPlural<Key extends string> = Key extends `${infer Base}_one` | `${infer Base}_other` ? Base | Key : Key

/** Loads a namespace in one language when a screen first needs it. */
const textFiles: BackendModule = {
  type: 'backend',
  init() {},
  async read(language, namespace) {
    const load = files[`../../texts/${namespace}.${language}.ts`]
    if (!load) throw new Error(`No texts "${namespace}" in "${language}"`)
    // A namespace that failed isn't asked for again before the page is reloaded.
    return loadCode(load)
  },
}

const files = import.meta.glob<Record<string, unknown>>('../../texts/*.{en,vi}.ts', { import: 'default' })

export function createTranslator(language: Language) {
  const instance = i18next.createInstance()
  instance.on('languageChanged', (current) => {
    if (globalThis.document) document.documentElement.lang = current
  })
  const ready = instance
    .use(textFiles)
    .use(initReactI18next)
    .init({
      lng: language,
      // Both dictionaries have the same keys by their types, so the second language is never loaded to fill gaps.
      fallbackLng: false,
      supportedLngs: ['en', 'vi'],
      ns: import.meta.env.START_TEXTS ?? ['common'],
      defaultNS: 'common',
      interpolation: { escapeValue: false, defaultVariables: { brand: 'Tavelmir' } },
      // A placeholder that nobody fills is part of the text: some texts explain `{{.Event}}` to their readers.
      missingInterpolationHandler: (_text, match: RegExpExecArray, values: object) =>
        Object.hasOwn(values, match[1]?.trim() ?? '') ? '' : match[0],
      react: { useSuspense: true },
    })
  return { instance, ready }
}

const created = createTranslator(startLanguage())

/** Settled once the texts of the start are loaded; nothing renders before. */
export const translatorReady = created.ready

/**
 * The translation for code outside components. A key names its namespace, which the screen has loaded by then:
 * `translator.t('orders:saved')`.
 */
export const translator = {
  t: (key: FullTextKey, values?: TextValues): string => created.instance.t(key as string, values ?? {}) as string,
  /** The text of a key made at run time, else `defaultValue`. */
  tOr: (key: string, defaultValue: string, values?: TextValues): string =>
    created.instance.t(key, { defaultValue, ...values }) as string,
  /**
   * Loads texts for code whose caller may be a screen of another area, before it speaks. Screens get theirs by
   * `useTexts`.
   */
  load: (...namespaces: Namespace[]): Promise<void> => created.instance.loadNamespaces(namespaces),
  exists: (key: string): boolean => created.instance.exists(key),
  /** Also the locale of numbers and dates. */
  get language(): Language {
    return created.instance.language as Language
  },
  get resolvedLanguage(): Language {
    return created.instance.language as Language
  },
  async changeLanguage(language: Language) {
    localStorage.setItem(STORAGE_KEYS.LANGUAGE, language)
    await created.instance.changeLanguage(language)
  },
  instance: created.instance,
}

/** Tests of plain rules, which may have texts, run without a page. */
function startLanguage(): Language {
  if (!globalThis.document) return 'en'
  const stored = localStorage.getItem(STORAGE_KEYS.LANGUAGE)
  if (stored === 'en' || stored === 'vi') return stored
  return navigator.language.toLowerCase().startsWith('vi') ? 'vi' : 'en'
}
