import { useState } from 'react'
import type { FieldBinding } from '@/foundation/form/use-form'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import type { Product } from '../product'

interface State<Values> {
  /** The product as it was when the entries were made. */
  copy: Product
  /** What was typed over the stored texts; nothing while they are only read. */
  typed?: Partial<Values>
  /** What was being typed when the product changed under it. */
  setAside?: Partial<Values>
}

/** What a card needs to know of them, whatever the texts are. */
export type Entries = Omit<ReturnType<typeof useEntries>, 'values' | 'field'>

/**
 * Texts of a product that are read until somebody presses "Edit". When the product changes meanwhile, by a colleague or
 * another part of the screen, the stored texts show again, and what was typed waits until it is taken up or dropped.
 */
export function useEntries<Values extends Record<string, string>>(product: Product, read: (from: Product) => Values) {
  const [{ copy, typed, setAside }, setState] = useState<State<Values>>({ copy: product })
  if (copy !== product) {
    const unsaved = changed(typed, read(copy))
    setState({ copy: product, setAside: unsaved ? { ...setAside, ...unsaved } : setAside })
  }
  const stored = read(product)
  const isDirty = changed(typed, stored) !== undefined
  const values = { ...stored, ...typed }
  useUnsavedWarning(isDirty || setAside !== undefined)

  return {
    values,
    isEditing: typed !== undefined,
    isDirty,
    edit: () => setState({ copy, typed: {}, setAside }),
    cancel: () => setState({ copy, setAside }),
    isSetAside: setAside !== undefined,
    takeUp: () => setState({ copy, typed: { ...setAside, ...typed } as Partial<Values> }),
    drop: () => setState({ copy, typed }),
    field: <Name extends keyof Values & string>(name: Name): FieldBinding<Values[Name]> => ({
      name,
      value: (typed?.[name] ?? stored[name]) as Values[Name],
      onChange: (value) =>
        setState((current) => ({ ...current, typed: { ...current.typed, [name]: value } as Partial<Values> })),
    }),
    /** Sends the entries. Everything stays when that fails, which `send` tells of by itself. */
    save: (send: () => Promise<unknown>) =>
      void send().then(
        // The product has arrived as it is stored now, which set aside what was just saved.
        // What had been set aside before still waits.
        () => setState((current) => ({ copy: current.copy, setAside: changed(setAside, values) })),
        () => {},
      ),
  }
}

function changed<Values extends object>(typed: Partial<Values> | undefined, stored: Values) {
  const changes = Object.entries(typed ?? {}).filter(([name, value]) => value !== stored[name as keyof Values])
  return changes.length > 0 ? (Object.fromEntries(changes) as Partial<Values>) : undefined
}
