import { useState } from 'react'
import { ChoiceField, SwitchField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { FreshRecord } from '@/foundation/form/fresh-record'
import { useForm } from '@/foundation/form/use-form'
import { joinCommaList, splitCommaList } from '@/foundation/format/comma-list'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { useTexts } from '@/foundation/texts/use-texts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/foundation/ui/dialog'
import type { CliCredential, CliCredentialBody, CliCredentialPreset } from '../cli-credential'
import { newRow } from '../env-row-list'
import { type Env, type EnvRow, envOf, envToSend, invalidName } from '../env-rows'
import {
  useCliCredentialChanges,
  useCliCredentialPresets,
  useCliCredentials,
  useCliEnvKeys,
} from '../use-cli-credentials'
import { CliBinarySection } from './cli-binary-section'
import { CliEnvVarsSection } from './cli-env-vars-section'
import { type CliCredentialFormValues, cliCredentialFormSchema } from './form-values'

interface CliCredentialFormDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Missing for a new one. */
  credential?: CliCredential
}

export function CliCredentialFormDialog({ open, onOpenChange, credential }: CliCredentialFormDialogProps) {
  const { t } = useTexts('cli-credentials')
  const query = useCliCredentials()
  const close = () => onOpenChange(false)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="max-w-2xl">
        <DialogHeader>
          <DialogTitle>{t(credential ? 'form.editTitle' : 'form.createTitle')}</DialogTitle>
        </DialogHeader>
        {credential ? (
          <FreshRecord query={query}>
            {(all) => (
              <CredentialForm credential={all.find(({ id }) => id === credential.id) ?? credential} onClose={close} />
            )}
          </FreshRecord>
        ) : (
          <CredentialForm onClose={close} />
        )}
      </DialogContent>
    </Dialog>
  )
}

function CredentialForm({ credential, onClose }: { credential?: CliCredential; onClose: () => void }) {
  const { t } = useTexts('cli-credentials', 'common')
  const { create, update } = useCliCredentialChanges()
  const presets = useCliCredentialPresets()
  const storedKeys = useCliEnvKeys(credential)
  const [presetKey, setPresetKey] = useState('')
  const [presetEnv, setPresetEnv] = useState<Env>({})
  /** Missing while nobody has touched them: then they are the stored names. */
  const [typedRows, setRows] = useState<EnvRow[]>()
  const [problem, setProblem] = useState<string>()
  const form = useForm<CliCredentialFormValues>(cliCredentialFormSchema, valuesOf(credential))
  const preset = presets.find(({ key }) => key === presetKey)
  const storedNames = credential ? storedKeys.data : []
  const [storedRows, setStoredRows] = useState<{ of?: string[]; rows: EnvRow[] }>({ rows: [] })
  if (storedNames && storedRows.of !== storedNames)
    setStoredRows({ of: storedNames, rows: storedNames.map((name) => newRow(name, '', true)) })
  const rows = typedRows ?? storedRows.rows
  // The form itself speaks for its fields only.
  useUnsavedWarning(!!typedRows || Object.keys(presetEnv).length > 0)

  function choosePreset(key: string) {
    setPresetKey(key)
    const chosen = presets.find((one) => one.key === key)
    if (!chosen) return
    const { timeout, ...fields } = chosen
    const filled = valuesOf({ ...fields, timeout_seconds: timeout })
    for (const [name, value] of Object.entries(filled)) form.set(name as keyof CliCredentialFormValues, value)
    setPresetEnv({})
    setRows(undefined)
  }

  async function save(values: CliCredentialFormValues) {
    const env = preset ? presetEnv : envOf(rows)
    const wrong = preset ? undefined : invalidName(env)
    setProblem(wrong === undefined ? undefined : t('form.invalidEnvKey', { key: wrong }))
    if (wrong !== undefined) throw new Error(wrong)
    const body = bodyOf(values, preset?.key, envToSend(env, storedNames))
    await (credential ? update.run({ id: credential.id, body }) : create.run(body)).catch((failure: Error) => {
      setProblem(failure.message || t('form.saveFailed'))
      throw failure
    })
  }

  return (
    <Form form={form} onSubmit={save} onSaved={onClose}>
      {!credential && presets.length > 0 && (
        <ChoiceField
          label={t('form.preset')}
          hint={t('form.presetHint')}
          noneLabel={t('form.noPreset')}
          placeholder={t('form.selectPreset')}
          value={presetKey}
          onChange={choosePreset}
          choices={presets.map(({ key, binary_name, description }) => ({
            value: key,
            label: `${binary_name} — ${description}`,
          }))}
        />
      )}
      {credential && (
        <p className="rounded-lg border border-border border-dashed px-3 py-2 text-muted-foreground text-sm">
          {t('form.envEditNotice')}
        </p>
      )}
      <CliEnvVarsSection
        preset={preset}
        presetEnv={presetEnv}
        onPresetEnv={setPresetEnv}
        rows={rows}
        onRows={setRows}
        stored={credential ? storedKeys : undefined}
      />
      <CliBinarySection form={form} />
      <SwitchField {...form.field('isGlobal')} label={t('form.isGlobal')} hint={t('form.isGlobalHint')} />
      <SwitchField {...form.field('enabled')} label={t('common:enabled')} />
      {problem && (
        <p role="alert" className="wrap-anywhere text-danger text-sm">
          {problem}
        </p>
      )}
      <FormFooter
        isSaving={form.isSaving}
        onCancel={onClose}
        label={t(form.isSaving ? 'common:saving' : credential ? 'common:update' : 'common:create')}
      />
    </Form>
  )
}

/** A preset says less, and what it doesn't say is as in a new one. */
type Known = Partial<Omit<CliCredential, 'deny_args' | 'deny_verbose'>> &
  Pick<CliCredentialPreset, 'deny_args' | 'deny_verbose'>

function valuesOf(credential: Known | undefined): CliCredentialFormValues {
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
  }
}

function bodyOf(values: CliCredentialFormValues, preset: string | undefined, env: Env | undefined): CliCredentialBody {
  return {
    binary_name: values.binaryName.trim(),
    binary_path: values.binaryPath.trim() || undefined,
    description: values.description.trim(),
    deny_args: splitCommaList(values.denyArgs),
    deny_verbose: splitCommaList(values.denyVerbose),
    timeout_seconds: values.timeout ?? 30,
    tips: values.tips.trim(),
    is_global: values.isGlobal,
    enabled: values.enabled,
    preset,
    env,
  }
}
