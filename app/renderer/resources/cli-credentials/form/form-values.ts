import { z } from 'zod'
import { translator } from '@/foundation/texts/translator'
import type { CliCredential, CliCredentialBody, CliCredentialPreset } from '../cli-credential'
import { envSchema, envToSend, storedEnv } from '../env-rows'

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
  env: envSchema,
  /** The typed values for the variables of a preset. */
  presetEnv: z.record(z.string(), z.string()),
})

export type CliCredentialFormValues = z.infer<typeof cliCredentialFormSchema>

/** A credential or a preset. Fields that a preset lacks get the defaults of a new credential. */
type CredentialOrPreset = Partial<Omit<CliCredential, 'deny_args' | 'deny_verbose'>> &
  Pick<CliCredentialPreset, 'deny_args' | 'deny_verbose'>

export function valuesOf(credential: CredentialOrPreset | undefined): CliCredentialFormValues {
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
    env: storedEnv(credential?.env_keys),
    presetEnv: {},
  }
}

/**
 * The request body. Without `env` the stored variables stay unchanged, so an empty set is only sent if the user has
 * removed the last one.
 */
export function bodyOf(
  values: CliCredentialFormValues,
  { preset, stored }: { preset?: string; stored?: CliCredential } = {},
): CliCredentialBody {
  const env = preset === undefined ? envToSend(values.env) : values.presetEnv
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
    env: Object.keys(env).length > 0 || stored?.env_keys?.length ? env : undefined,
  }
}
