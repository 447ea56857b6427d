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
  /** A key of the bound namespace, or `namespace:key` of any loaded one. */
  t: (key: TextKey<Name> | FullTextKey, values?: TextValues) => string
  /** The text of a key made at run time (`status.${value}`), else the second argument, which the platform may leave out. */
  tOr: (key: string, defaultValue: string | null | undefined, values?: TextValues) => string
  language: Language
}

/** The texts of a namespace for a component, which suspends until they are loaded. */
export function useTexts<Name extends Namespace>(namespace: Name): Texts<Name> {
  const language = useSyncExternalStore(dictionary.subscribe, currentLanguage, currentLanguage)
  if (!dictionary.has(namespace, language)) use(dictionary.load(language))
  if (!dictionary.has(namespace, language)) {
    // Better a section that says so and offers to reload than one full of keys.
    throw new Error(translator.t('common:errors.network'))
  }
  return textsOf(namespace, language)
}

const currentLanguage = () => dictionary.language as Language

/** The same functions until the language changes, so that nothing is drawn anew for them. */
function textsOf<Name extends Namespace>(namespace: Name, language: Language): Texts<Name> {
  const id = `${language}/${namespace}`
  const known = spoken.get(id) as Texts<Name> | undefined
  if (known) return known
  const texts: Texts<Name> = {
    t: (key, values) => dictionary.t(key, values, namespace),
    tOr: (key, defaultValue, values) => dictionary.t(key, { defaultValue: defaultValue ?? '', ...values }, namespace),
    language,
  }
  spoken.set(id, texts)
  return texts
}

const spoken = new Map<string, unknown>()
