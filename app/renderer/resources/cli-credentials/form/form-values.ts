import { z } from 'zod'
import { layOver } from '@/foundation/data/lay-over'
import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import { translator } from '@/foundation/texts/translator'
import type { CliCredential, CliCredentialBody, CliCredentialPreset } from '../cli-credential'
import { type Env, envToSend, hiddenEnv, isEnvName } from '../env-rows'

const envRowSchema = z.object({
  id: z.string(),
  name: z.string().refine((name) => !name.trim() || isEnvName(name.trim()), {
    error: ({ input }) => translator.t('cli-credentials:form.invalidEnvKey', { key: String(input).trim() }),
  }),
  value: z.string(),
  isStored: z.boolean().optional(),
})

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
    denyArgs: joinCommaList(credential?.deny_args),
    denyVerbose: joinCommaList(credential?.deny_verbose),
    timeout: credential?.timeout_seconds ?? 30,
    tips: credential?.tips ?? '',
    isGlobal: credential?.is_global ?? true,
    enabled: credential?.enabled ?? true,
    rows: undefined,
    presetEnv: {},
  }
}

/** Without its variables. */
export function bodyOf(values: CliCredentialFormValues, preset?: string): CliCredentialBody {
  return {
    binary_name: values.binaryName.trim(),
    binary_path: values.binaryPath.trim() || undefined,
    description: values.description.trim(),
    deny_args: splitCommaList(values.denyArgs),
    deny_verbose: splitCommaList(values.denyVerbose),
    timeout_seconds: values.timeout,
    tips: values.tips.trim(),
    is_global: values.isGlobal,
    enabled: values.enabled,
    preset,
  }
}

/**
 * What is sent for an edited credential: what was typed since it was `opened`, over what is stored by now. It is laid
 * over as it is sent, since lists are typed as one text, but go by their entries.
 */
export function layBodyOver(stored: CliCredential, opened: CliCredential, typed: WholeBody): CliCredentialBody {
  const { env, ...body } = layOver(wholeBodyOf(stored), wholeBodyOf(opened), typed)
  return { ...body, env: envToSend(env, stored.env_keys) }
}

type WholeBody = CliCredentialBody & { env: Env }

function wholeBodyOf(credential: CliCredential): WholeBody {
  return { ...bodyOf(valuesOf(credential)), env: hiddenEnv(credential.env_keys) }
}
