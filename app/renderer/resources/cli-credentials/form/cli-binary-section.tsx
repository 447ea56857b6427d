import { CircleAlert, CircleCheck, Search } from 'lucide-react'
import { describeError } from '@/foundation/errors/describe-error'
import { CommaListField } from '@/foundation/form/comma-list-field'
import { TextAreaField, TextField } from '@/foundation/form/fields'
import { NumberField } from '@/foundation/form/number-field'
import type { UseFormReturn } from '@/foundation/form/use-form'
import { useTexts } from '@/foundation/texts/use-texts'
import { IconButton } from '@/foundation/ui/icon-button'
import { useCheckBinary } from '../use-cli-credentials'
import type { CliCredentialFormValues } from './form-values'

export function CliBinarySection({ form }: { form: UseFormReturn<CliCredentialFormValues> }) {
  const { t } = useTexts('cli-credentials')
  const binaryCheck = useCheckBinary()
  const name = form.values.binaryName.trim()

  async function check() {
    const { binaryPath } = form.getValues()
    const response = await binaryCheck.fetch(name)
    // The user may have entered another program or a path since then.
    const current = form.getValues()
    const isUnchanged = current.binaryName.trim() === name && current.binaryPath === binaryPath
    if (response?.found && response.path && isUnchanged) form.setValue('binaryPath', response.path)
  }

  const isMissing = binaryCheck.data?.found === false
  const error = binaryCheck.error
    ? describeError(binaryCheck.error)
    : isMissing && (binaryCheck.data?.error || t('form.binaryNotFound'))
  const comma = ` (${t('form.commaSeparated')})`
  return (
    <>
      <div className="flex flex-col gap-1.5">
        <div className="flex items-start gap-2">
          <TextField
            {...form.field('binaryName')}
            code
            className="flex-1"
            label={t('form.binaryName')}
            placeholder={t('placeholders.binaryName')}
          />
          <IconButton
            label={t('form.check')}
            variant="outline"
            className="mt-6.5"
            disabled={!name}
            loading={binaryCheck.isFetching}
            onClick={check}
          >
            <Search />
          </IconButton>
        </div>
        <p role="status" className="text-sm empty:-mt-1.5">
          {binaryCheck.isFetching && <span className="text-muted-foreground">{t('form.checking')}</span>}
          {binaryCheck.data?.found && (
            <span className="flex items-center gap-1.5 text-success">
              <CircleCheck aria-hidden className="size-4" />
              {t('form.binaryFound', { path: binaryCheck.data.path ?? '' })}
            </span>
          )}
          {error && (
            <span className="flex items-center gap-1.5 text-danger">
              <CircleAlert aria-hidden className="size-4" />
              {error}
            </span>
          )}
        </p>
      </div>
      <TextField
        {...form.field('binaryPath')}
        code
        label={`${t('form.binaryPath')} (${t('common:optional')})`}
        placeholder={t('placeholders.binaryPath')}
        hint={t('form.binaryPathHint')}
      />
      <TextAreaField
        {...form.field('description')}
        rows={2}
        label={t('common:description')}
        placeholder={t('placeholders.description')}
      />
      <div className="grid items-start gap-4 sm:grid-cols-2">
        <CommaListField
          {...form.field('denyArgs')}
          code
          label={t('form.denyArgs') + comma}
          placeholder={t('placeholders.denyArgs')}
        />
        <NumberField {...form.field('timeout')} label={t('form.timeout')} min={1} />
      </div>
      <CommaListField
        {...form.field('denyVerbose')}
        code
        label={t('form.denyVerbose') + comma}
        placeholder={t('placeholders.denyVerbose')}
      />
      <TextAreaField {...form.field('tips')} rows={2} label={t('form.tips')} placeholder={t('placeholders.tips')} />
    </>
  )
}
