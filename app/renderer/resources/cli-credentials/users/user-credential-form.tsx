import { TriangleAlert } from 'lucide-react'
import { useEffect, useState } from 'react'
import { z } from 'zod'
import { layOver } from '@/foundation/data/lay-over'
import type { Change } from '@/foundation/data/use-change'
import { Field } from '@/foundation/form/fields'
import { Form } from '@/foundation/form/form'
import { leadToProblem } from '@/foundation/form/lead-to-problem'
import { useForm } from '@/foundation/form/use-form'
import { useUserPicker } from '@/foundation/people/use-user-picker'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { DialogFooter } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import { EnvRowList } from '../env-row-list'
import { type EnvRow, envOf, lacksValue, looksLikeSecretKey, newRow, rowsFor } from '../env-rows'
import { type UserEnvChange, useCliUserEnv } from '../use-cli-credentials'

interface UserCredentialFormProps {
  credentialId: string
  /** Whose variables were opened; empty for somebody new. */
  userId: string
  /** Who has variables. Choosing one of them opens these, so that a save can't take their place unseen. */
  holders: string[]
  save: Change<UserEnvChange, unknown>
  onBack: () => void
}

const schema = z.object({
  userId: z.string(),
  /** Missing while nobody has touched them: then they are the stored ones. */
  rows: z.custom<EnvRow[]>().optional(),
  /** Whose stored variables are among them. */
  rowsOf: z.string(),
})

export function UserCredentialForm({ credentialId, userId, holders, save, onBack }: UserCredentialFormProps) {
  const { t } = useTexts('cli-credentials', 'common')
  const form = useForm(schema, { userId, rows: undefined, rowsOf: userId })
  const { rows: written, rowsOf } = form.values
  const [text, setText] = useState(userId)
  // Who types or pastes a whole id needs no choice from the list.
  const { results } = useUserPicker(text, undefined, 'tenant_user')
  const person = results.some(({ id }) => id === text.trim()) ? text.trim() : form.values.userId
  const owner = holders.includes(person) ? person : ''
  const stored = useCliUserEnv(credentialId, owner || undefined)
  const isKnown = !owner || stored.isSuccess
  const [blank] = useState(newRow)
  const [isRefused, setRefused] = useState(false)
  useEffect(() => {
    if (isRefused && !form.isSaving) leadToProblem(form.id)
  }, [isRefused, form.isSaving, form.id])

  const rows = written && rowsOf === owner ? written : rowsFor(stored.data ?? {}, written ?? [])
  const shown = rows.length > 0 ? rows : [blank]

  async function submit() {
    const env = envOf(shown)
    if (!owner && Object.keys(env).length === 0) {
      toast.error(t('userCredentials.envRequired'))
      throw new Error('Nothing to save')
    }
    const isIncomplete = shown.some(lacksValue)
    setRefused(isIncomplete)
    if (isIncomplete) throw new Error('A value is missing')
    const before = stored.data ?? {}
    await save.run({ userId: person, envOver: (now) => layOver(now, before, env) })
  }

  const list = (
    <EnvRowList
      rows={shown}
      onChange={(changed) => {
        form.set('rows', changed)
        form.set('rowsOf', owner)
      }}
      // Not by the form's own rules: they know only the rows that were written, not who they are for by now.
      errorOf={(row, _, field) =>
        isRefused && field === 'value' && lacksValue(row) ? t('form.missingEnvValue') : undefined
      }
      isHidden={({ name, isStored }) => isStored || looksLikeSecretKey(name)}
      namePlaceholder={t('userCredentials.envKey')}
      disabled={form.isSaving}
    />
  )
  return (
    <Form form={form} takes="edits" onSubmit={submit} onSaved={onBack} mayLeaveSaving>
      <Field label={t('userCredentials.userId')}>
        {(control) => (
          <UserPickerCombobox
            {...control}
            source="tenant_user"
            value={text}
            onChange={setText}
            onSelect={(id) => {
              form.set('userId', id.trim())
              setText(id.trim())
            }}
            placeholder={t('userCredentials.userIdPlaceholder')}
          />
        )}
      </Field>
      <Alert tone="warning" icon={<TriangleAlert />}>
        <AlertDescription>{t('userCredentials.mergeNotice')}</AlertDescription>
      </Alert>
      <fieldset className="flex min-w-0 flex-col gap-2">
        <legend className="mb-2 font-medium text-sm">{t('userCredentials.envVars')}</legend>
        {owner ? (
          <DataState query={stored} retryLabel={t('userCredentials.tryAgain')} skeleton={<Skeleton className="h-16" />}>
            {() => list}
          </DataState>
        ) : (
          list
        )}
      </fieldset>
      <DialogFooter>
        <Button type="button" variant="outline" disabled={form.isSaving} onClick={onBack}>
          {t('common:back')}
        </Button>
        <Button
          type="submit"
          // What stands in the picker must be a person, and nothing stored may be unknown.
          disabled={!isKnown || !person || text.trim() !== person}
          waits={form.isSaving}
        >
          {t('common:save')}
        </Button>
      </DialogFooter>
    </Form>
  )
}
