import { safeLocalStorage } from '../session/safe-storage'
import { STORAGE_KEYS } from '../session/storage-keys'
import { Dictionary } from './dictionary'
import { readAllTexts, readStartTexts } from './read-texts'
import { startLanguage } from './start-language'

/**
 * Texts by namespace. Each English file adds its own to this record, which gives every key its type:
 * `declare module '@/foundation/texts/translator' { interface TextNamespaces { orders: typeof texts } }`
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by the files in texts/
export interface TextNamespaces {}

export type Namespace = keyof TextNamespaces & string
export type Language = 'en' | 'vi'

/** The languages with their native names. */
export const LANGUAGES: [Language, string][] = [
  ['en', 'English'],
  ['vi', 'Tiếng Việt'],
]

/**
 * The type for the texts of another language: missing and additional keys don't compile. Vietnamese has a single plural
 * form, so its texts have no `…_one` keys.
 */
export type TranslationOf<Texts> = {
  [Key in keyof Texts as Key extends `${string}_one` ? never : Key]: Texts[Key] extends string
    ? string
    : TranslationOf<Texts[Key]>
}

/** The keys of one namespace, with dots between groups. `rows_one` and `rows_other` are also available as `rows`. */
export type TextKey<Name extends Namespace> = WithoutPlural<PathOf<TextNamespaces[Name]>>

/** The keys of all namespaces, as `namespace:key`. */
export type FullTextKey = { [Name in Namespace]: `${Name}:${TextKey<Name>}` }[Namespace]

export type TextValues = Record<string, unknown> & { count?: number }

type PathOf<Texts> = {
  [Key in keyof Texts & string]: Texts[Key] extends string ? Key : `${Key}.${PathOf<Texts[Key]>}`
}[keyof Texts & string]

type WithoutPlural<Key extends string> = Key extends `${infer Base}_one` | `${infer Base}_other` ? Base | Key : Key

/** Only for `useTexts`. All other code uses `translator`. */
export const dictionary = new Dictionary(startLanguage(), readAllTexts)

const showLanguage = () => {
  if (globalThis.document) document.documentElement.lang = dictionary.language
}
dictionary.subscribe(showLanguage)
showLanguage()

/** Resolves once the texts of the first screens are loaded. Nothing is rendered before. */
export const translatorReady = readStartTexts(dictionary.language).then(
  (texts) => dictionary.add(dictionary.language, texts),
  () => {},
)

/**
 * Translates texts outside components. The key includes its namespace: `translator.t('orders:saved')`. The texts are
 * loaded by then, because the screen needs them too.
 */
export const translator = {
  t: (key: FullTextKey, values?: TextValues): string => dictionary.t(key, values),
  /** Returns the text of a key that is built at run time, or `defaultValue` if there is none. */
  tOr: (key: string, defaultValue: string | null | undefined, values?: TextValues): string =>
    dictionary.t(key, { defaultValue: defaultValue ?? '', ...values }),
  /** Loads the texts of all screens. Lazy-loaded components don't have to call it. */
  load: (): Promise<unknown> => dictionary.load(),
  exists: (key: string): boolean => dictionary.find(key) !== undefined,
  /** Also the locale for numbers and dates. */
  get language(): Language {
    return dictionary.language as Language
  },
  get resolvedLanguage(): Language {
    return dictionary.language as Language
  },
  /** Returns false, and keeps the previous language, if the texts can't be loaded. */
  async changeLanguage(language: Language): Promise<boolean> {
    const isChanged = await dictionary.change(language)
    if (isChanged) safeLocalStorage.setItem(STORAGE_KEYS.LANGUAGE, language)
    return isChanged
  },
}
