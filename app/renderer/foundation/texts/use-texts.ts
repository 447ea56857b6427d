import { use, useSyncExternalStore } from 'react'
import {
  dictionary,
  type FullTextKey,
  type Language,
  type Namespace,
  type TextKey,
  type TextValues,
  translator,
} from './translator'

export interface Texts<Name extends Namespace> {
  /** Accepts a key of the bound namespace, or `namespace:key` for any other. */
  t: (key: TextKey<Name> | FullTextKey, values?: TextValues) => string
  /** Returns the text of a key that is built at run time (`status.${value}`), or `defaultValue` if there is none. */
  tOr: (key: string, defaultValue: string | null | undefined, values?: TextValues) => string
  language: Language
}

/**
 * Translates texts in a component: `const { t } = useTexts('orders')`. The component suspends until the texts are
 * loaded.
 */
export function useTexts<Name extends Namespace>(namespace: Name): Texts<Name> {
  const language = useSyncExternalStore(dictionary.subscribe, currentLanguage, currentLanguage)
  if (!dictionary.has(namespace, language)) use(dictionary.load(language))
  if (!dictionary.has(namespace, language)) {
    // The `ErrorBoundary` then shows a message with a reload button. Otherwise the screen would be full of keys.
    throw new Error(translator.t('common:errors.network'))
  }
  return textsOf(namespace, language)
}

const currentLanguage = () => dictionary.language as Language

/** Cached, so that components receive the same functions on every render. */
function textsOf<Name extends Namespace>(namespace: Name, language: Language): Texts<Name> {
  const id = `${language}/${namespace}`
  const known = textsCache.get(id) as Texts<Name> | undefined
  if (known) return known
  const texts: Texts<Name> = {
    t: (key, values) => dictionary.t(key, values, namespace),
    tOr: (key, defaultValue, values) => dictionary.t(key, { defaultValue: defaultValue ?? '', ...values }, namespace),
    language,
  }
  textsCache.set(id, texts)
  return texts
}

const textsCache = new Map<string, unknown>()
