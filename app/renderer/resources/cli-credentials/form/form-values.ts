import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'
import type { CliCredential, CliCredentialBody, CliCredentialPreset } from '../cli-credential'
import { type Env, isEnvName, lacksValue } from '../env-rows'

const envRowSchema = z
  .object({
    id: z.string(),
    name: z.string().refine((name) => !name.trim() || isEnvName(name.trim()), {
      error: ({ input }) => translator.t('cli-credentials:form.invalidEnvKey', { key: String(input).trim() }),
    }),
    value: z.string(),
    isStored: z.boolean().optional(),
  })
  .refine((row) => !lacksValue(row), {
    path: ['value'],
    error: () => translator.t('cli-credentials:form.missingEnvValue'),
  })

export const cliCredentialFormSchema = z.object({
  binaryName: z.string().refine((name) => name.trim() !== '', {
    error: () => translator.t('cli-credentials:form.required'),
  }),
  binaryPath: z.string(),
  description: z.string(),
  denyArgs: z.array(z.string()),
  denyVerbose: z.array(z.string()),
  timeout: z.number().min(1),
  tips: z.string(),
  isGlobal: z.boolean(),
  enabled: z.boolean(),
  /** Missing while nobody has touched them: then they are the stored ones. */
  rows: z.array(envRowSchema).optional(),
  /** What was typed for the variables of a preset. */
  presetEnv: z.record(z.string(), z.string()),
})

export type CliCredentialFormValues = z.infer<typeof cliCredentialFormSchema>

/** A preset says less, and what it doesn't say is as in a new one. */
type Known = Partial<Omit<CliCredential, 'deny_args' | 'deny_verbose'>> &
  Pick<CliCredentialPreset, 'deny_args' | 'deny_verbose'>

export function valuesOf(credential: Known | undefined): CliCredentialFormValues {
  return {
    binaryName: credential?.binary_name ?? '',
    binaryPath: credential?.binary_path ?? '',
    description: credential?.description ?? '',
    denyArgs: credential?.deny_args ?? [],
    denyVerbose: credential?.deny_verbose ?? [],
    timeout: credential?.timeout_seconds ?? 30,
    tips: credential?.tips ?? '',
    isGlobal: credential?.is_global ?? true,
    enabled: credential?.enabled ?? true,
    rows: undefined,
    presetEnv: {},
  }
}

export function bodyOf(
  values: CliCredentialFormValues,
  preset: string | undefined,
  env: Env | undefined,
): CliCredentialBody {
  return {
    binary_name: values.binaryName.trim(),
    binary_path: values.binaryPath.trim() || undefined,
    description: values.description.trim(),
    deny_args: values.denyArgs,
    deny_verbose: values.denyVerbose,
    timeout_seconds: values.timeout,
    tips: values.tips.trim(),
    is_global: values.isGlobal,
    enabled: values.enabled,
    preset,
    env,
  }
}
