import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useId, useLayoutEffect, useRef, useState } from 'react'
import { type ZodType, z } from 'zod'
import { createStore, useStore } from 'zustand'
import { LostAnswer } from '@/foundation/connection/api-error'
import { isEqual } from '@/foundation/data/is-equal'
import type { Together } from '@/foundation/data/lay-over'
import { useFocusAfterSave } from '@/foundation/ui/focus-heirs'
import { describeIssue } from './describe-issue'
import * as steps from './draft'
import { leadToProblem } from './lead-to-problem'
import { type FieldName, type Path, type ValueAt, valueAt, withValueAt } from './path'
import { halfDates, readable } from './readable'
import { hasUnfinishedText, type UnfinishedTextStore, type UnfinishedTexts } from './unfinished-text'
import { whenReadAgain } from './when-read-again'

// The page's security policy forbids the code that zod would otherwise make at run time.
z.config({ jitless: true, customError: describeIssue })

/** What a field of the kit needs to show and change one value, wherever the value is kept. */
export interface FieldBinding<Value> {
  name?: string
  value: Value
  /** A method, so that a number field, which may be emptied, also serves a value that must be there in the end. */
  onChange(value: Value): void
  error?: string
}

/** Lays what was typed over the record as it is stored now, and checks it again. */
export type LayOver<Values, Checked = Values> = (stored: Values) => Checked

type Send<Values, Checked, Result> = (checked: Checked, over: LayOver<Values, Checked>) => Promise<Result>

export interface Form<Values extends object, Checked = Values> {
  id: string
  values: Values
  /** As far as known. */
  stored: Values
  isDirty: boolean
  /** Something was typed or chosen here, be it what is stored as far as known. */
  isTouched: boolean
  /** The names of the fields that hold something unsaved. */
  changed: (keyof Values & string)[]
  isValid: boolean
  /** Somebody else has changed the record since it was opened, or saved here. */
  hasChanged: boolean
  /** From the press on "Save" until what it started is settled. */
  isSaving: boolean
  /** The last save failed, and what it should have saved still waits. */
  hasFailed: boolean
  /** What was typed while the last save was under way isn't saved. */
  isBehind: boolean
  /** A save was refused, and each problem shows. */
  showsProblems: boolean
  /** Binds a field of the kit. */
  field: <At extends Path<Values>>(path: At) => FieldBinding<ValueAt<Values, At>>
  errorOf: (path: Path<Values>) => string | undefined
  set: <At extends Path<Values>>(path: At, value: ValueAt<Values, At>) => void
  change: (next: Partial<Values>) => void
  /**
   * Sends what is typed now, or what of it stands in `only`. Whoever sends it says why it failed (`useChange` does), and
   * everything typed stays. Gives nothing then, nor when something can't be saved as it is, to which it leads.
   */
  save: <Result>(
    send: Send<Values, Checked, Result>,
    only?: readonly (keyof Values)[],
  ) => Promise<{ result: Result } | undefined>
  /**
   * Saves settings that stay on screen beside their record. Should the server have kept something else, that shows as
   * soon as it is read.
   */
  store: (send: Send<Values, Checked, unknown>, only?: readonly (keyof Values)[]) => Promise<void>
  /** Begins anew, with other values where they are given. */
  reset: (next?: Values) => void
  /** Shows again what is stored, but for what was typed since the values were as in `until`. */
  forget: (until: Values) => void
  /** Goes on with other values, for the next entry: only what was typed while the last one was sent stays. */
  rebase: (next: Values) => void
  /** Text in chip fields that isn't an entry yet: see `useUnfinishedText`. */
  unfinished: UnfinishedTextStore
  /** As they are at this moment, also within a handler that has just changed them. */
  getValues: () => Values
  isDirtyNow: () => boolean
}

interface FormOptions<Values> {
  /** Errors of a field show from its first change, for forms that save only when `isValid`. Else after the first try. */
  live?: boolean
  /** Fields that mean something only with each other, as a number and its unit. */
  together?: Together<FieldName<Values>>
}

type Emptied<Values> = { [Name in keyof Values]: Values[Name] | undefined }

interface FormState<Values> extends UnfinishedTexts {
  draft: steps.Draft<Values>
  /** What a save under way began with. */
  sent?: steps.Draft<Values>
  /** How often a save was refused for what is typed. */
  refusals: number
  changedPaths: readonly string[]
  hasFailed: boolean
  /** Something was typed while the last save was under way. */
  isBehind: boolean
}

interface Check<Checked> {
  rules: unknown
  checked: Checked
  /** Why it can't be saved. */
  problem: string | undefined
  issues: { path: PropertyKey[]; message: string }[]
}

/**
 * What a person types until it is saved, for windows, pages and settings beside a live record alike:
 *
 *   const form = useForm(schema, valuesOf(order))
 *   <TextField {...form.field('name')} label={…} />          also by a path: `steps.0.text`
 *
 * Where it edits a record, `stored` follows it: what nobody touched here does so too, also after a save, a refusal or a
 * lost answer, and what was typed stays until it is stored (`draft.ts`). So a save lays it over the record as it is then:
 *
 *   <Form form={form} takes="edits" onSubmit={(_, over) =>
 *     update.run({ id, inputOver: (now) => inputOf(over(valuesOf(now))) })}>
 *
 * What must be there in the end, such as a number or a choice, may begin `undefined`.
 */
export function useForm<Values extends object, Checked, Begun extends { [Name in keyof Values]: unknown }>(
  schema: ZodType<Checked, Values>,
  stored: Begun & Emptied<Values>,
  options?: FormOptions<Values>,
): Form<{ [Name in keyof Values]: Values[Name] | Extract<Begun[Name], undefined> }, Checked>
export function useForm<Values extends object, Checked = Values>(
  schema: ZodType<Checked, Values> | ZodType<Checked> | undefined,
  stored: Values,
  options?: FormOptions<Values>,
): Form<Values, Checked>
export function useForm<Values extends object, Checked>(
  schema: ZodType<Checked> | undefined,
  stored: Values,
  { live = false, together: names }: FormOptions<Values> = {},
): Form<Values, Checked> {
  const id = useId()
  const cache = useQueryClient().getQueryCache()
  const rules = schema ?? (readable as unknown as ZodType<Checked>)
  const together = names as Together | undefined
  // Each field asks for its error.
  const [checks] = useState(() => new WeakMap<Values, Check<Checked>>())
  const [store] = useState(() => createStore<FormState<Values>>(() => begunWith(stored)))
  /** The reading that was taken in last. */
  const reading = useRef(stored)
  const state = useStore(store)
  const { draft, sent, refusals, showsProblems, changedPaths, hasFailed, isBehind } = state
  const isDirty = isEdited(state)
  const values = draft.typed
  const isSaving = sent !== undefined
  useFocusAfterSave(isSaving)

  // A save under way tells first what it stored, or whatever it added would come back as somebody else's.
  useLayoutEffect(() => {
    if (isSaving || isEqual(stored, reading.current)) return
    reading.current = stored
    change((form) => ({ draft: steps.read(form.draft, stored, together) }))
  })
  useEffect(() => {
    if (refusals) leadToProblem(id)
  }, [id, refusals])

  function change(next: (form: FormState<Values>) => Partial<FormState<Values>>) {
    store.setState(next)
  }

  function type(next: (typed: Values) => Values, ...paths: string[]) {
    change(({ draft, changedPaths }) => ({
      draft: steps.type(draft, next(draft.typed)),
      changedPaths: [...new Set([...changedPaths, ...paths])],
    }))
  }

  function check(typed: Values): Check<Checked> {
    const known = checks.get(typed)
    if (known?.rules === rules) return known
    const result = rules.safeParse(typed)
    const issues = [...(result.error?.issues ?? []), ...halfDates(typed)]
    const check = { rules, checked: result.data as Checked, problem: issues[0]?.message, issues }
    checks.set(typed, check)
    return check
  }

  const refuse = ({ refusals }: FormState<Values>) => ({ showsProblems: true, refusals: refusals + 1 })

  async function save<Result>(
    send: Send<Values, Checked, Result>,
    only?: readonly (keyof Values)[],
  ): Promise<{ result: Result } | undefined> {
    const form = store.getState()
    if (form.sent) return
    if (!only && hasUnfinishedText(form)) return void change(refuse)
    const sent = only ? steps.only(form.draft, only) : form.draft
    const { checked, problem } = check(sent.typed)
    if (problem !== undefined) return void change(refuse)
    let saved = sent.typed
    function over(now: Values) {
      const laid = steps.valuesOver(sent, now, together)
      const { checked, problem } = check(laid)
      if (problem !== undefined) {
        // Only together with what somebody else has stored does it break a rule: that has to be seen.
        change((form) => ({ ...refuse(form), draft: steps.read(form.draft, now, together) }))
        throw new Error(problem)
      }
      saved = laid
      return checked
    }
    change(() => ({ sent, hasFailed: false, isBehind: false }))
    try {
      const result = await send(checked, over)
      change((form) => {
        const { draft } = form
        const arrived = (only ? steps.arrivePart : steps.arrive)(draft, sent, saved, together)
        const isBehind = hasUnfinishedText(form) || (!isEqual(draft.typed, sent.typed) && steps.isDirty(arrived))
        return { draft: arrived, sent: undefined, showsProblems: false, changedPaths: [], isBehind }
      })
      return { result }
    } catch (failure) {
      const isLost = failure instanceof LostAnswer
      change(({ draft }) => ({
        draft: isLost ? steps.lose(draft, sent) : draft,
        sent: undefined,
        hasFailed: true,
      }))
    }
  }

  function errorOf(path: Path<Values>): string | undefined {
    const isShown = showsProblems || (live && changedPaths.some((one) => `${path}.`.startsWith(`${one}.`)))
    return isShown ? check(values).issues.find((issue) => issue.path.join('.') === path)?.message : undefined
  }

  const set = <At extends Path<Values>>(path: At, value: ValueAt<Values, At>) =>
    type((typed) => withValueAt(typed, path, value), path)

  return {
    id,
    values,
    stored: draft.stored,
    isDirty,
    isTouched: isDirty || changedPaths.length > 0,
    get changed() {
      return (Object.keys(values) as (keyof Values & string)[]).filter(
        (name) => !isEqual(values[name], draft.stored[name]),
      )
    },
    get isValid() {
      return check(values).problem === undefined
    },
    hasChanged: draft.hasChanged,
    isSaving,
    hasFailed: hasFailed && steps.isDirty(draft),
    isBehind: isBehind && isDirty,
    showsProblems,
    field: (path) => ({
      name: path,
      value: valueAt(values, path) as ValueAt<Values, typeof path>,
      onChange: (value) => set(path, value),
      error: errorOf(path),
    }),
    errorOf,
    set,
    change: (next) => type((typed) => ({ ...typed, ...next }), ...Object.keys(next)),
    save,
    async store(send, only) {
      const readAgain = whenReadAgain(cache)
      const success = await save(send, only)
      if (!success) return
      // The button waits for none of it: the next save may come first.
      void readAgain().then(() => {
        if (!store.getState().sent) change(({ draft }) => ({ draft: steps.read(draft, reading.current, together) }))
      })
    },
    reset: (next = reading.current) => change(() => begunWith(next)),
    forget: (until) => change(({ draft }) => ({ draft: steps.forget(draft, until, together) })),
    rebase: (next) => change(({ draft }) => ({ draft: steps.read(draft, next, together) })),
    unfinished: store,
    getValues: () => store.getState().draft.typed,
    isDirtyNow: () => isEdited(store.getState()),
  }
}

function isEdited<Values>(form: FormState<Values>): boolean {
  return steps.isDirty(form.draft) || hasUnfinishedText(form)
}

function begunWith<Values>(stored: Values): FormState<Values> {
  return {
    draft: steps.begin(stored),
    unfinished: {},
    refusals: 0,
    showsProblems: false,
    changedPaths: [],
    hasFailed: false,
    isBehind: false,
  }
}
