import { useEffect, useState } from 'react'
import type { ZodType } from 'zod'
import { layOver, type Together } from '@/foundation/data/lay-over'
import { useFocusAfterSave } from '@/foundation/ui/focus-heirs'
import { leadToProblem } from './form'
import { readable } from './readable'
import type { FieldBinding } from './use-form'
import { useSavedMeanwhile } from './use-saved-meanwhile'

/** What a field held before it was edited, and what it holds now. */
interface Change<Value> {
  from: Value
  to: Value
}

type Changes<Fields> = { [Name in keyof Fields]?: Change<Fields[Name]> }

export type Edits<Fields extends object> = ReturnType<typeof useEdits<Fields>>

/**
 * What a person changed of stored fields and hasn't saved. The other fields follow the stored ones, so neither a
 * reload nor another save takes away what was typed. What was saved stays until a reading brings it.
 * What `schema` refuses, or nobody can read, isn't saved; from then on each field tells its problem. `together` is as in
 * `useForm`.
 */
export function useEdits<Fields extends object>(
  stored: Fields,
  schema: ZodType = readable,
  { together = [] }: { together?: Together } = {},
) {
  const [changes, setChanges] = useState<Changes<Fields>>({})
  const [saving, setSaving] = useState(false)
  useFocusAfterSave(saving)
  const [failed, setFailed] = useState(false)
  /** Another one at each refusal, so that each leads to the problem. */
  const [refusal, setRefusal] = useState<object>()
  const { known, keep } = useSavedMeanwhile(stored)
  const edits = mapFields(changes, ({ to }) => to) as Partial<Fields>
  const values = { ...known, ...edits }
  const problems = schema.safeParse(values).error?.issues ?? []
  useEffect(() => {
    // The window in front is the last one.
    if (refusal) leadToProblem([...document.querySelectorAll<HTMLElement>('body, [role=dialog]')].at(-1) ?? null)
  }, [refusal])

  /** Lets go of what was saved, but for fields that were changed again meanwhile. */
  function settle(saved: Partial<Fields>) {
    setChanges((current) => {
      const left = Object.entries(current) as [keyof Fields, Change<unknown>][]
      return Object.fromEntries(
        left
          .filter(([name, { to }]) => saved[name] !== to)
          .map(([name, { from, to }]) => [name, { from: name in saved ? saved[name] : from, to }]),
      ) as Changes<Fields>
    })
  }

  const changed = (Object.keys(edits) as (keyof Fields & string)[]).filter(
    (name) => JSON.stringify(values[name]) !== JSON.stringify(known[name]),
  )
  /** What belongs to a changed field stays as its writer sees it: "3" was typed for hours. */
  const pinned = (next: Partial<Fields>) => {
    const names = together.filter((set) => set.some((name) => name in next)).flat() as (keyof Fields)[]
    return Object.fromEntries(names.map((name) => [name, { from: known[name], to: known[name] }])) as Changes<Fields>
  }
  const change = (next: Partial<Fields>) =>
    setChanges((current) => ({
      ...pinned(next),
      ...current,
      ...mapFields(next, (to, name) => ({ from: current[name] ? current[name].from : known[name], to })),
    }))

  /** Whether something can't be saved as it is. The screen then leads to it. */
  function refuse(): boolean {
    setRefusal(problems.length > 0 ? {} : undefined)
    return problems.length > 0
  }

  return {
    /** What is stored, as far as known. */
    known,
    values,
    edits,
    isDirty: changed.length > 0,
    /** The names of the fields that hold something unsaved. */
    changed,
    change,
    /** Binds a field of the kit: `<TextField {...edits.field('name')} label={…} />`. */
    field: <Name extends keyof Fields & string>(name: Name): FieldBinding<Fields[Name]> => ({
      name,
      value: values[name],
      onChange: (value) => change({ [name]: value } as unknown as Partial<Fields>),
      error: refusal ? problems.find(({ path }) => path[0] === name)?.message : undefined,
    }),
    refuse,
    saving,
    /** Whether the last save failed and its edits still wait. */
    failed: failed && changed.length > 0,
    /** Shows what is stored again. */
    forget: () => setChanges({}),
    /** What a save sends: the fields as they are stored now, with what was changed here laid over them. */
    over: (latest: Fields): Fields => {
      const begun = { ...known, ...(mapFields(changes, ({ from }) => from) as Partial<Fields>) }
      const laid = layOver(latest, begun, values, together)
      // What was emptied is named, so that it can be taken out.
      return { ...latest, ...mapFields(values, (_, name) => laid[name]) }
    },
    /** Sends the values as they are now. After a failure, which `send` tells of by itself, every edit stays. */
    save(send: () => Promise<unknown>) {
      if (refuse()) return
      setSaving(true)
      setFailed(false)
      send()
        .then(
          () => {
            keep(edits, stored)
            settle(edits)
          },
          () => setFailed(true),
        )
        .finally(() => setSaving(false))
    },
  }
}

function mapFields<Fields extends object, Value>(
  fields: Fields,
  map: (value: NonNullable<Fields[keyof Fields]>, name: keyof Fields) => Value,
) {
  return Object.fromEntries(
    Object.entries(fields).map(([name, value]) => [name, map(value, name as keyof Fields)]),
  ) as Record<keyof Fields, Value>
}
