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
  { opened, latest, valuesOf }: LatestBaseOptions<Stored, Values>,
) {
  const [base, setBase] = useState(opened)
  const [isOutdated, setOutdated] = useState(false)

  const takeLatest = useEffectEvent(() => {
    if (!isOutdated || !latest || latest.revision === base?.revision) return
    form.rebase(valuesOf(latest))
    setBase(latest)
    setOutdated(false)
  })
  // The refusal may come a moment before the record that explains it.
  // biome-ignore lint/correctness/useExhaustiveDependencies: both bring it closer
  useEffect(() => takeLatest(), [isOutdated, latest?.revision])

  return {
    base,
    watch: <Result>(saving: Promise<Result>) =>
      saving.catch((failure: unknown) => {
        // After a lost answer it may be one's own save that the record has now.
        if (isConflict(failure) || failure instanceof LostAnswer) setOutdated(true)
        throw failure
      }),
  }
}
