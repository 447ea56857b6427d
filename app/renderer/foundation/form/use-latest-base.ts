import { useEffect, useEffectEvent, useState } from 'react'
import type { FieldValues } from 'react-hook-form'
import { isConflict, LostAnswer } from '@/foundation/connection/api-error'
import type { Form } from './use-form'

interface LatestBaseOptions<Stored, Values> {
  /** What the form was filled from; nothing for a new record. */
  opened: Stored
  /** The same record as it is on screen by now, where it still is. */
  latest: Stored | undefined
  valuesOf: (record: NonNullable<Stored>) => Values
  /** Takes over what is new as soon as it is there: other parts of the screen change the same record. */
  follows?: boolean
}

/**
 * The record on which the edits of a form rest, for saves that name its revision. When somebody else was quicker, the
 * server refuses the save; then what was typed is laid over the latest record, and the next try can succeed:
 *
 *   const { base, watch } = useLatestBase(form, { opened: photo, latest, valuesOf })
 *   const save = (values) => watch(update.run({ ...values, expected_revision: base.revision }))
 */
export function useLatestBase<Stored extends { revision: number } | undefined, Values extends FieldValues, Checked>(
  form: Form<Values, Checked>,
  { opened, latest, valuesOf, follows = false }: LatestBaseOptions<Stored, Values>,
) {
  const [base, setBase] = useState(opened)
  const [isOutdated, setOutdated] = useState(false)
  const [hasChanged, setChanged] = useState(false)

  const takeLatest = useEffectEvent(() => {
    if (!(isOutdated || follows) || form.isSaving || !latest || latest.revision === base?.revision) return
    const values = valuesOf(latest)
    if (isOutdated || !base || JSON.stringify(values) !== JSON.stringify(valuesOf(base))) setChanged(true)
    form.rebase(values)
    setBase(latest)
    setOutdated(false)
  })
  // The refusal may come a moment before the record that explains it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each brings it closer
  useEffect(() => takeLatest(), [isOutdated, latest?.revision, form.isSaving])

  return {
    base,
    /** What was typed lies over a newer record by now: its writer should look at it again before the next try. */
    hasChanged,
    watch: <Result>(saving: Promise<Result>) =>
      saving.catch((failure: unknown) => {
        // After a lost answer it may be one's own save that the record has now.
        if (isConflict(failure) || failure instanceof LostAnswer) setOutdated(true)
        throw failure
      }),
  }
}
