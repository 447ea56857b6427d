import { zodResolver } from '@hookform/resolvers/zod'
import {
  type DefaultValues,
  type FieldPath,
  type FieldPathValue,
  type FieldValues,
  get,
  useFormState,
  useForm as useHookForm,
  useWatch,
} from 'react-hook-form'
import { type ZodType, z } from 'zod'
import { layOver, type Together } from '@/foundation/data/lay-over'
import { isSameInput } from '@/foundation/data/same-input'
import { describeIssue } from './describe-issue'
import { readable } from './readable'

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

export type Form<Values extends FieldValues, Checked = Values> = ReturnType<typeof useForm<Values, Checked>>

/**
 * What a person types until it is saved, checked by `schema`: errors show after the first try to save and follow every
 * change from then on; with `live`, those of a field show from its first change, for forms that save only when `isValid`. `<TextField {...form.field('name')} label={…} />` binds a field, also by a path (`steps.0.text`).
 * `together` names fields that mean something only with each other, as a number and its unit.
 */
export function useForm<Values extends FieldValues, Checked = Values>(
  schema: ZodType<Checked, Values> | undefined,
  initial: Values,
  { live = false, together }: { live?: boolean; together?: Together } = {},
) {
  const rules = schema ?? (readable as unknown as ZodType<Checked, Values>)
  const { control, handleSubmit, setValue, trigger, reset, getValues } = useHookForm<Values, unknown, Checked>({
    defaultValues: initial as DefaultValues<Values>,
    resolver: zodResolver(rules),
    reValidateMode: 'onSubmit',
    shouldFocusError: false,
  })
  const values = useWatch({ control }) as Values
  const { errors, isDirty, isSubmitted, isSubmitting, submitCount } = useFormState({ control })

  function set<Path extends FieldPath<Values>>(path: Path, value: FieldPathValue<Values, Path>) {
    setValue(path, value, { shouldDirty: true })
    // Rules reach across fields, so every change checks them all.
    if (isSubmitted) void trigger()
    else if (live) void trigger(path)
  }

  const begunWith = () => structuredClone(control._defaultValues) as unknown as Values

  /** Begins anew with what is stored, and lays over it what was typed since the values were as in `former`. */
  function beginWith(stored: Values, former: Values) {
    const typed = layOver(stored, former, getValues(), together)
    reset(stored)
    for (const [name, value] of Object.entries(typed))
      if (!isSameInput(value, stored[name])) setValue(name as FieldPath<Values>, value, { shouldDirty: true })
  }

  function errorOf(path: FieldPath<Values>): string | undefined {
    const error: { message?: string; root?: { message?: string } } | undefined = get(errors, path)
    return error?.message ?? error?.root?.message
  }

  return {
    values,
    isDirty,
    get isValid() {
      return rules.safeParse(values).success
    },
    /** From the press on "Save" until what it started is settled. */
    isSaving: isSubmitting,
    submitCount,
    set,
    errorOf,
    field: <Path extends FieldPath<Values>>(path: Path): FieldBinding<FieldPathValue<Values, Path>> => ({
      name: path,
      value: get(values, path),
      onChange: (value) => set(path, value),
      error: errorOf(path),
    }),
    /** Begins anew, with other values where they are given. */
    reset: (next?: Values) => reset(next),
    /** Used by `Form`. */
    handleSubmit,
    /** Used by `Form`: what was typed, laid over the record as it is stored now and checked again. */
    over(stored: Values, typed: Values) {
      const values = layOver(stored, begunWith(), typed, together)
      const result = schema?.safeParse(values)
      // Only together with what somebody else has stored does it break a rule.
      if (result && !result.success) throw new Error(result.error.issues[0]?.message)
      return { values, checked: result ? result.data : (values as unknown as Checked) }
    },
    /** Makes what was saved the state to compare with; letters typed since it was sent stay unsaved. */
    markSaved: (saved: Values, sent: Values) => beginWith(saved, sent),
    /** Lays what was typed over a record that somebody else has changed: what nobody touched here follows it. */
    rebase: (stored: Values) => beginWith(stored, begunWith()),
    getValues,
  }
}
