import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'
import type { CustomerFormValues } from './customer-form-values'

export const customerFormSchema = z.custom<CustomerFormValues>().superRefine(({ display_name }, context) => {
  if (!display_name.trim())
    context.addIssue({ code: 'custom', path: ['display_name'], message: translator.t('customers:errors.nameRequired') })
})
