import { useState } from 'react'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { SelectField, SwitchField } from '@/foundation/form/fields'
import { Form, FormFooter } from '@/foundation/form/form'
import { useForm } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { DeferredContent } from '@/foundation/ui/deferred-content'
import type { CliCredential } from '../cli-credential'
import { useCliCredentialChanges, useCliCredentialPresets, useNamedCliCredential } from '../use-cli-credentials'
import { CliBinarySection } from './cli-binary-section'
import { CliEnvVarsSection } from './cli-env-vars-section'
import { bodyOf, type CliCredentialFormValues, cliCredentialFormSchema, valuesOf } from './form-values'

interface CliCredentialFormProps {
  /** Undefined for a new credential. */
  credential?: CliCredential
  onClose: () => void
}

export function CliCredentialForm({ credential, onClose }: CliCredentialFormProps) {
  const { t } = useTexts('cli-credentials')
  const { create, update } = useCliCredentialChanges()
  const presets = useCliCredentialPresets()
  const named = useNamedCliCredential(credential)
  const [presetKey, setPresetKey] = useState('')
  const [error, setError] = useState<string>()
  const form = useForm(cliCredentialFormSchema, valuesOf(named.data ?? credential))
  const preset = presets.find(({ key }) => key === presetKey)

  function choosePreset(key: string) {
    setPresetKey(key)
    const chosen = presets.find((one) => one.key === key)
    if (!chosen) return
    const { timeout, ...fields } = chosen
    const filled = valuesOf({ ...fields, timeout_seconds: timeout })
    for (const [name, value] of Object.entries(filled)) form.setValue(name as keyof CliCredentialFormValues, value)
  }

  async function save(values: CliCredentialFormValues, merge: (stored: CliCredentialFormValues) => typeof values) {
    setError(undefined)
    const saving = credential
      ? update.mutateAsync({ id: credential.id, buildBody: (stored) => bodyOf(merge(valuesOf(stored)), { stored }) })
      : create.mutateAsync(bodyOf(values, { preset: preset?.key }))
    await saving.catch((failure: Error) => {
      setError(getMutationErrorMessage(failure) || t('form.saveFailed'))
      throw failure
    })
  }

  return (
    <Form form={form} whileSaving={credential && 'editable'} onSubmit={save} onSaved={onClose}>
      {!credential && presets.length > 0 && (
        <SelectField
          label={t('form.preset')}
          hint={t('form.presetHint')}
          noneLabel={t('form.noPreset')}
          placeholder={t('form.noPreset')}
          value={presetKey}
          onChange={choosePreset}
          choices={presets.map(({ key, binary_name, description }) => ({
            value: key,
            label: [binary_name, description].filter(Boolean).join(' — '),
          }))}
        />
      )}
      {credential && (
        <p className="rounded-lg border border-border border-dashed px-3 py-2 text-muted-foreground text-sm">
          {t('form.envEditNotice')}
        </p>
      )}
      <CliEnvVarsSection form={form} preset={preset} named={credential && named} />
      <DeferredContent height="h-dvh">
        <CliBinarySection form={form} />
        <SwitchField {...form.field('isGlobal')} label={t('form.isGlobal')} hint={t('form.isGlobalHint')} />
        <SwitchField {...form.field('enabled')} label={t('common:enabled')} />
      </DeferredContent>
      {error && (
        <p role="alert" data-error="" className="wrap-anywhere text-danger text-sm">
          {error}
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
