import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'

export const cliCredentialFormSchema = z.object({
  binaryName: z.string().refine((name) => name.trim() !== '', {
    error: () => translator.t('cli-credentials:form.required'),
  }),
  binaryPath: z.string(),
  description: z.string(),
  denyArgs: z.string(),
  denyVerbose: z.string(),
  timeout: z.number().min(1),
  tips: z.string(),
  isGlobal: z.boolean(),
  enabled: z.boolean(),
})

export type CliCredentialFormValues = z.infer<typeof cliCredentialFormSchema>
