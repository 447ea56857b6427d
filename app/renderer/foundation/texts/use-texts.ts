import { useTranslation } from 'react-i18next'
import {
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
  /** The text of a key made at run time (`status.${value}`), else the second argument. */
  tOr: (key: string, defaultValue: string, values?: TextValues) => string
  language: Language
}

/**
 * The texts of a namespace for a component, which waits until they are loaded. A screen names the further
 * namespaces that its dialogs and hooks use, so that opening one doesn't wait again.
 */
export function useTexts<Name extends Namespace>(namespace: Name, ...further: Namespace[]): Texts<Name> {
  const { t } = useTranslation([namespace, ...further], TRANSLATION)
  if (namespace !== 'common' && !translator.instance.hasResourceBundle(translator.language, namespace)) {
    // Better a section that says so and offers to reload than one full of keys.
    throw new Error(translator.t('common:errors.network'))
  }
  return {
    t: (key, values) => (values ? (t(key, values) as string) : plainText(namespace, key, t)),
    tOr: (key, defaultValue, values) => t(key, { defaultValue, ...values }) as string,
    language: translator.language,
  }
}

/** A look-up by the library takes some 30 µs, and a screen full of rows asks for hundreds of texts at once. */
function plainText(namespace: Namespace, key: string, t: (key: string) => string): string {
  const id = `${translator.language} ${namespace} ${key}`
  const known = plainTexts.get(id)
  if (known !== undefined) return known
  const text = t(key)
  // A text that isn't there yet reads as its own key.
  if (text !== key) plainTexts.set(id, text)
  return text
}

const plainTexts = new Map<string, string>()

const TRANSLATION = { i18n: translator.instance }
