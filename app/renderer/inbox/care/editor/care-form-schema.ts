import { z } from 'zod'
import { refuseUnreadable } from '@/foundation/form/readable'
import { translator } from '@/foundation/texts/translator'
import { type CareFormValues, delayToSeconds } from './care-form'

/** A name, a content for every message, and each message later than the one before. */
export const careFormSchema = z.custom<CareFormValues>().superRefine((values, context) => {
  refuseUnreadable(values, context)
  const { name, steps } = values
  const complain = (path: (string | number)[], message: string) => context.addIssue({ code: 'custom', path, message })

  if (!name.trim()) complain(['name'], translator.t('customers:care.nameRequired'))
  let previous = -1
  for (const [index, step] of steps.entries()) {
    if (!step.content.trim())
      complain(
        ['steps', index, 'content'],
        translator.t('customers:care.detail.contentRequired', { number: index + 1 }),
      )
    const delay = delayToSeconds(step)
    if (delay <= previous)
      complain(
        ['steps', index, 'delayValue'],
        translator.t('customers:care.detail.timingOrder', { current: index + 1, prev: index }),
      )
    previous = delay
  }
})
