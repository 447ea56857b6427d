import { z } from 'zod'

export const cliCredentialFormSchema = z.object({
  binaryName: z.string().refine((name) => name.trim() !== '', 'Required'),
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
