import { z } from 'zod'
import { rejectNaN } from '@/foundation/form/invalid-input'
import { translator } from '@/foundation/texts/translator'
import { type CareFormValues, delayToSeconds } from './care-form'

/** Requires a name, a content for every message, and that each message is sent later than the previous one. */
export const careFormSchema = z.custom<CareFormValues>().superRefine((values, context) => {
  rejectNaN(values, context)
  const { name, steps } = values
  const addError = (path: (string | number)[], message: string) => context.addIssue({ code: 'custom', path, message })

  if (!name.trim()) addError(['name'], translator.t('customers:care.nameRequired'))
  let previous = -1
  for (const [index, step] of steps.entries()) {
    if (!step.content.trim())
      addError(
        ['steps', index, 'content'],
        translator.t('customers:care.detail.contentRequired', { number: index + 1 }),
      )
    const delay = delayToSeconds(step)
    if (delay <= previous)
      addError(
        ['steps', index, 'delayValue'],
        translator.t('customers:care.detail.timingOrder', { current: index + 1, prev: index }),
      )
    previous = delay
  }
})
