import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useId, useLayoutEffect, useRef, useState } from 'react'
import { type ZodType, z } from 'zod'
import { createStore, useStore } from 'zustand'
import { LostResponseError } from '@/foundation/connection/api-error'
import { isEqual } from '@/foundation/data/is-equal'
import type { LinkedFields } from '@/foundation/data/three-way-merge'
import { useRestoreFocusAfterSave } from '@/foundation/ui/restore-focus'
import * as drafts from './draft'
import { type FieldName, getAt, type Path, type PathValue, setAt } from './field-path'
import { focusFirstError } from './focus-first-error'
import { incompleteDateIssues, noNaNSchema } from './invalid-input'
import { hasUnfinishedText, type UnfinishedTextStore, type UnfinishedTexts } from './unfinished-text'
import { whenRefetched } from './when-refetched'
import { zodErrorMap } from './zod-error-map'

// The Content Security Policy forbids the code that zod would otherwise generate at runtime.
z.config({ jitless: true, customError: zodErrorMap })

/** Binds a field component to a value, wherever the value is stored. */
export interface FieldBinding<Value> {
  name?: string
  value: Value
  /** Declared as a method, so that number fields, which may be cleared, can also edit required values. */
  onChange(value: Value): void
  error?: string
}

/** Merges the edits with the record as it is stored now, and validates the result. */
export type MergeEdits<Values, Checked = Values> = (stored: Values) => Checked

type Send<Values, Checked, Result> = (checked: Checked, merge: MergeEdits<Values, Checked>) => Promise<Result>

export interface UseFormReturn<Values extends object, Checked = Values> {
  id: string
  values: Values
  /** The record as it was last loaded or saved. */
  stored: Values
  isDirty: boolean
  /** The user has edited something, even if the values are the stored ones again. */
  isTouched: boolean
  /** The names of the fields with unsaved edits. */
  dirtyFields: (keyof Values & string)[]
  isValid: boolean
  /** Another user has changed the record since it was opened or last saved here. */
  changedByOthers: boolean
  /** From the click on "Save" until the mutation is settled. */
  isSaving: boolean
  /** The last save has failed, and its edits are still unsaved. */
  saveFailed: boolean
  /** Edits that were made during the last save are still unsaved. */
  editedWhileSaving: boolean
  /** The user has tried to save invalid values, so all errors are shown. */
  showsErrors: boolean
  /** Binds a field component: `<TextField {...form.field('name')} />`. */
  field: <At extends Path<Values>>(path: At) => FieldBinding<PathValue<Values, At>>
  getError: (path: Path<Values>) => string | undefined
  setValue: <At extends Path<Values>>(path: At, value: PathValue<Values, At>) => void
  setValues: (next: Partial<Values>) => void
  /**
   * Validates the form and sends its values, or only the fields in `only`. If a value is invalid, its field is focused.
   * If `send` rejects, it must have shown the error (`useAppMutation` does so). In both cases the edits are kept, and
   * the result is `undefined`.
   */
  save: <Result>(
    send: Send<Values, Checked, Result>,
    only?: readonly (keyof Values)[],
  ) => Promise<{ result: Result } | undefined>
  /**
   * Saves a form that stays open afterwards, such as settings. If the server has stored other values, the form shows
   * them after the refetch.
   */
  saveInPlace: (send: Send<Values, Checked, unknown>, only?: readonly (keyof Values)[]) => Promise<void>
  /** Discards all edits. The form then shows `next` or, by default, the stored values. */
  reset: (next?: Values) => void
  /** Discards the edits up to the snapshot `until`, and keeps later ones. */
  discardEdits: (until: Values) => void
  /** Shows the values for the next entry after one was saved. Edits made during the save are kept. */
  startNextEntry: (next: Values) => void
  /** Typed text that wasn't added to a list yet. See `useUnfinishedText`. */
  unfinished: UnfinishedTextStore
  /** The current values, even within an event handler that has just changed them. */
  getValues: () => Values
  isDirtyNow: () => boolean
}

interface FormOptions<Values> {
  /**
   * Shows the errors of a field once it was edited, for forms that can be saved only when `isValid`. By default, errors
   * are shown after the first attempt to save.
   */
  validateOnChange?: boolean
  /** Fields that only make sense together, such as a number and its unit. */
  linkedFields?: LinkedFields<FieldName<Values>>
}

type Emptied<Values> = { [Name in keyof Values]: Values[Name] | undefined }

interface FormState<Values> extends UnfinishedTexts {
  draft: drafts.Draft<Values>
  /** The draft at the start of the running save. */
  sent?: drafts.Draft<Values>
  /** Counts the attempts to save invalid values. Each one focuses the first error. */
  invalidAttempts: number
  changedPaths: readonly string[]
  saveFailed: boolean
  /** The user has edited the form during the last save. */
  editedWhileSaving: boolean
}

interface Check<Checked> {
  rules: unknown
  checked: Checked
  firstError: string | undefined
  issues: { path: PropertyKey[]; message: string }[]
}

/**
 * The state of a form: values, validation and saving. Use it for all forms, in dialogs, on pages and for settings:
 *
 *   const form = useForm(schema, valuesOf(order))
 *   <TextField {...form.field('name')} label={…} />          nested values by path: `steps.0.text`
 *
 * `stored` may change while the form is open, for example after a refetch. Fields that the user hasn't edited then show
 * the new value, and edits are kept until they are saved (see `draft.ts`). To update an existing record, merge the
 * edits with its latest version:
 *
 *   <Form form={form} whileSaving="editable" onSubmit={(_, merge) =>
 *     update.mutateAsync({ id, buildInput: (latest) => inputOf(merge(valuesOf(latest))) })}>
 *
 * Required numbers and choices may be `undefined` at first.
 */
export function useForm<Values extends object, Checked, Begun extends { [Name in keyof Values]: unknown }>(
  schema: ZodType<Checked, Values>,
  stored: Begun & Emptied<Values>,
  options?: FormOptions<Values>,
): UseFormReturn<{ [Name in keyof Values]: Values[Name] | Extract<Begun[Name], undefined> }, Checked>
export function useForm<Values extends object, Checked = Values>(
  schema: ZodType<Checked, Values> | ZodType<Checked> | undefined,
  stored: Values,
  options?: FormOptions<Values>,
): UseFormReturn<Values, Checked>
export function useForm<Values extends object, Checked>(
  schema: ZodType<Checked> | undefined,
  stored: Values,
  { validateOnChange = false, ...options }: FormOptions<Values> = {},
): UseFormReturn<Values, Checked> {
  const id = useId()
  const cache = useQueryClient().getQueryCache()
  const rules = schema ?? (noNaNSchema as unknown as ZodType<Checked>)
  const linkedFields = options.linkedFields as LinkedFields | undefined
  // Caches the result, since each field reads its own error from it.
  const [checks] = useState(() => new WeakMap<Values, Check<Checked>>())
  const [store] = useState(() => createStore<FormState<Values>>(() => initialState(stored)))
  /** The version of `stored` that the draft was last synced with. */
  const syncedStored = useRef(stored)
  const state = useStore(store)
  const { draft, sent, invalidAttempts, showsErrors, changedPaths, saveFailed, editedWhileSaving } = state
  const isDirty = isEdited(state)
  const values = draft.values
  const isSaving = sent !== undefined
  useRestoreFocusAfterSave(isSaving)

  // New data has to wait for the response of a running save. Otherwise rows added by the save would look like another
  // user's.
  useLayoutEffect(() => {
    if (isSaving || isEqual(stored, syncedStored.current)) return
    syncedStored.current = stored
    change((form) => ({ draft: drafts.syncStored(form.draft, stored, linkedFields) }))
  })
  useEffect(() => {
    if (invalidAttempts) focusFirstError(id)
  }, [id, invalidAttempts])

  function change(next: (form: FormState<Values>) => Partial<FormState<Values>>) {
    store.setState(next)
  }

  function updateValues(next: (typed: Values) => Values, ...paths: string[]) {
    change(({ draft, changedPaths }) => ({
      draft: drafts.setValues(draft, next(draft.values)),
      changedPaths: [...new Set([...changedPaths, ...paths])],
    }))
  }

  function check(typed: Values): Check<Checked> {
    const known = checks.get(typed)
    if (known?.rules === rules) return known
    const result = rules.safeParse(typed)
    const issues = [...(result.error?.issues ?? []), ...incompleteDateIssues(typed)]
    const check = { rules, checked: result.data as Checked, firstError: issues[0]?.message, issues }
    checks.set(typed, check)
    return check
  }

  const showErrors = ({ invalidAttempts }: FormState<Values>) => ({
    showsErrors: true,
    invalidAttempts: invalidAttempts + 1,
  })

  async function save<Result>(
    send: Send<Values, Checked, Result>,
    only?: readonly (keyof Values)[],
  ): Promise<{ result: Result } | undefined> {
    const form = store.getState()
    if (form.sent) return
    if (!only && hasUnfinishedText(form)) return void change(showErrors)
    const sent = only ? drafts.pickFields(form.draft, only) : form.draft
    const { checked, firstError } = check(sent.values)
    if (firstError !== undefined) return void change(showErrors)
    let saved = sent.values
    function merge(now: Values) {
      const merged = drafts.mergeForSave(sent, now, linkedFields)
      const { checked, firstError } = check(merged)
      if (firstError !== undefined) {
        // The edits are invalid only in combination with changes by another user. So the form has to show these too.
        change((form) => ({ ...showErrors(form), draft: drafts.syncStored(form.draft, now, linkedFields) }))
        throw new Error(firstError)
      }
      saved = merged
      return checked
    }
    change(() => ({ sent, saveFailed: false, editedWhileSaving: false }))
    try {
      const result = await send(checked, merge)
      change((form) => {
        const { draft } = form
        const confirmed = (only ? drafts.confirmPartialSave : drafts.confirmSave)(draft, sent, saved, linkedFields)
        const editedWhileSaving =
          hasUnfinishedText(form) || (!isEqual(draft.values, sent.values) && drafts.isDirty(confirmed))
        return { draft: confirmed, sent: undefined, showsErrors: false, changedPaths: [], editedWhileSaving }
      })
      return { result }
    } catch (failure) {
      const isLost = failure instanceof LostResponseError
      change(({ draft }) => ({
        draft: isLost ? drafts.markUnconfirmed(draft, sent) : draft,
        sent: undefined,
        saveFailed: true,
      }))
    }
  }

  function getError(path: Path<Values>): string | undefined {
    const isShown = showsErrors || (validateOnChange && changedPaths.some((one) => `${path}.`.startsWith(`${one}.`)))
    return isShown ? check(values).issues.find((issue) => issue.path.join('.') === path)?.message : undefined
  }

  const setValue = <At extends Path<Values>>(path: At, value: PathValue<Values, At>) =>
    updateValues((typed) => setAt(typed, path, value), path)

  return {
    id,
    values,
    stored: draft.stored,
    isDirty,
    isTouched: isDirty || changedPaths.length > 0,
    get dirtyFields() {
      return (Object.keys(values) as (keyof Values & string)[]).filter(
        (name) => !isEqual(values[name], draft.stored[name]),
      )
    },
    get isValid() {
      return check(values).firstError === undefined
    },
    changedByOthers: draft.changedByOthers,
    isSaving,
    saveFailed: saveFailed && drafts.isDirty(draft),
    editedWhileSaving: editedWhileSaving && isDirty,
    showsErrors,
    field: (path) => ({
      name: path,
      value: getAt(values, path) as PathValue<Values, typeof path>,
      onChange: (value) => setValue(path, value),
      error: getError(path),
    }),
    getError,
    setValue,
    setValues: (next) => updateValues((typed) => ({ ...typed, ...next }), ...Object.keys(next)),
    save,
    async saveInPlace(send, only) {
      const refetched = whenRefetched(cache)
      const success = await save(send, only)
      if (!success) return
      // Not awaited, because the user may save again before the refetch is finished.
      void refetched().then(() => {
        if (!store.getState().sent)
          change(({ draft }) => ({ draft: drafts.syncStored(draft, syncedStored.current, linkedFields) }))
      })
    },
    reset: (next = syncedStored.current) => change(() => initialState(next)),
    discardEdits: (until) => change(({ draft }) => ({ draft: drafts.discardEdits(draft, until, linkedFields) })),
    startNextEntry: (next) => change(({ draft }) => ({ draft: drafts.syncStored(draft, next, linkedFields) })),
    unfinished: store,
    getValues: () => store.getState().draft.values,
    isDirtyNow: () => isEdited(store.getState()),
  }
}

function isEdited<Values>(form: FormState<Values>): boolean {
  return drafts.isDirty(form.draft) || hasUnfinishedText(form)
}

function initialState<Values>(stored: Values): FormState<Values> {
  return {
    draft: drafts.createDraft(stored),
    unfinished: {},
    invalidAttempts: 0,
    showsErrors: false,
    changedPaths: [],
    saveFailed: false,
    editedWhileSaving: false,
  }
}
