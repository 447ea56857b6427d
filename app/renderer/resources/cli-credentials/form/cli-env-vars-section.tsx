import type { UseQueryResult } from '@tanstack/react-query'
import { TextField } from '@/foundation/form/fields'
import type { Form } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { DataState } from '@/foundation/ui/data-state'
import { Skeleton } from '@/foundation/ui/skeleton'
import type { CliCredentialPreset } from '../cli-credential'
import { EnvRowList } from '../env-row-list'
import type { EnvRow } from '../env-rows'
import type { CliCredentialFormValues } from './form-values'

interface CliEnvVarsSectionProps {
  form: Form<CliCredentialFormValues>
  preset: CliCredentialPreset | undefined
  rows: EnvRow[]
  /** The names of an edited credential: until they are known no variable can be changed, or others would be lost. */
  stored: UseQueryResult<string[]> | undefined
}

/** The secrets that the program gets. They are written here and never shown again. */
export function CliEnvVarsSection({ form, preset, rows, stored }: CliEnvVarsSectionProps) {
  const { t } = useTexts('cli-credentials', 'common')
  if (preset && !preset.env_vars?.length) return null
  const presetEnv = form.field('presetEnv')
  const list = (
    <>
      {rows.length === 0 && <p className="text-muted-foreground text-sm">{t('form.noVariables')}</p>}
      <EnvRowList
        rows={rows}
        onChange={(changed) => form.set('rows', changed)}
        errorOf={(_, index, field) => form.errorOf(`rows.${index}.${field}`)}
        isHidden={() => true}
        namePlaceholder={t('placeholders.envKey')}
      />
    </>
  )
  return (
    <fieldset className="flex min-w-0 flex-col gap-3">
      <legend className="mb-2 font-medium text-sm">{t('form.envVars')}</legend>
      {preset ? (
        preset.env_vars?.map(({ name, desc, optional }) => (
          <TextField
            key={name}
            type="password"
            autoComplete="new-password"
            label={optional ? `${name} (${t('common:optional')})` : name}
            placeholder={desc}
            hint={desc}
            value={presetEnv.value[name] ?? ''}
            onChange={(value) => presetEnv.onChange({ ...presetEnv.value, [name]: value })}
          />
        ))
      ) : stored ? (
        <DataState query={stored} failed={t('form.envLoadFailed')} skeleton={<Skeleton className="h-16" />}>
          {() => list}
        </DataState>
      ) : (
        list
      )}
    </fieldset>
  )
}
