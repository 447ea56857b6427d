import { createContext, use, useId, useInsertionEffect, useState } from 'react'
import { createStore, type StoreApi, useStore } from 'zustand'
import { useTexts } from '@/foundation/texts/use-texts'

/** The part of a form's state that its chip fields use. */
export interface UnfinishedTexts {
  /** Text in chip fields that isn't an entry yet, by the id of the field. */
  unfinished: Readonly<Record<string, string>>
  showsErrors: boolean
}

export interface UnfinishedTextStore extends Omit<StoreApi<UnfinishedTexts>, 'setState'> {
  setState: (next: (form: UnfinishedTexts) => Partial<UnfinishedTexts>) => void
}

/** Provided by `Form`. Settings that are saved without a `Form` provide the form's `unfinished` themselves. */
export const UnfinishedTextContext = createContext<UnfinishedTextStore | undefined>(undefined)

export function hasUnfinishedText({ unfinished }: UnfinishedTexts): boolean {
  return Object.values(unfinished).some((text) => text.trim() !== '')
}

/**
 * The text input of a field whose value is a list. The form keeps the text beside its values: it counts as an unsaved
 * edit but is never sent. Saving shows `error` instead, until the user adds the text to the list or removes it.
 */
export function useUnfinishedText() {
  const { t } = useTexts('common')
  const id = useId()
  const [ownStore] = useState(() => createStore<UnfinishedTexts>(() => ({ unfinished: {}, showsErrors: false })))
  const store = use(UnfinishedTextContext) ?? ownStore
  const text = useStore(store, ({ unfinished }) => unfinished[id] ?? '')
  const showsErrors = useStore(store, (form) => form.showsErrors)

  // Other effects are also cleaned up when a lost connection hides the screen, which must keep the text.
  useInsertionEffect(
    () => () => {
      // React allows no state updates within an insertion effect.
      if (store.getState().unfinished[id]) queueMicrotask(() => store.setState(withText(id, '')))
    },
    [store, id],
  )

  return {
    text,
    onType: (next: string) => store.setState(withText(id, next)),
    error: showsErrors && text.trim() ? t('invalid.notInList') : undefined,
  }
}

const withText = (id: string, text: string) => (form: UnfinishedTexts) => ({
  unfinished: { ...form.unfinished, [id]: text },
})
