import { TextField } from '@/foundation/form/fields'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState, type LoadedData } from '@/foundation/ui/data-state'
import { Skeleton } from '@/foundation/ui/skeleton'
import type { CliCredential, CliCredentialPreset } from '../cli-credential'
import { EnvRowList } from '../env-row-list'
import type { CliCredentialFormValues } from './form-values'

interface CliEnvVarsSectionProps {
  form: UseFormReturn<CliCredentialFormValues>
  preset: CliCredentialPreset | undefined
  /** The edited credential with the names of its variables. They can't be edited before they have loaded. */
  named: LoadedData<CliCredential> | undefined
}

/** The secrets that the program gets. They can be entered here, but never read again. */
export function CliEnvVarsSection({ form, preset, named }: CliEnvVarsSectionProps) {
  const { t } = useTexts('cli-credentials')
  if (preset && !preset.env_vars?.length) return null
  const presetEnv = form.field('presetEnv')
  const list = (
    <EnvRowList
      {...form.field('env')}
      stored={form.stored.env}
      getError={(name) => form.getError(`env.${name}`)}
      isHidden={() => true}
      namePlaceholder={t('placeholders.envKey')}
      none={t('form.noVariables')}
    />
  )
  return (
    <fieldset className="flex min-w-0 flex-col gap-3">
      <legend className="mb-2 font-medium text-sm">{t('form.envVars')}</legend>
      {preset ? (
        preset.env_vars?.map(({ name, desc, optional }) => (
          <TextField
            key={name}
            type="password"
            verbatim
            autoComplete="new-password"
            label={optional ? `${name} (${t('common:optional')})` : name}
            placeholder={desc}
            hint={desc}
            value={presetEnv.value[name] ?? ''}
            onChange={(value) => presetEnv.onChange({ ...presetEnv.value, [name]: value })}
          />
        ))
      ) : named ? (
        <DataState query={named} errorTitle={t('form.envLoadFailed')} skeleton={<Skeleton className="h-16" />}>
          {() => list}
        </DataState>
      ) : (
        list
      )}
    </fieldset>
  )
}
