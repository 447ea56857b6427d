import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { z } from 'zod'
import type { AppMutation } from '@/foundation/data/use-app-mutation'
import { Field } from '@/foundation/form/fields'
import { EditedWhileSavingNotice, Form } from '@/foundation/form/form'
import { type MergeEdits, useForm } from '@/foundation/form/use-form'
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
import { envToSend, looksLikeSecretKey, userEnvSchema } from '../env-rows'
import { type UserEnvChange, useCliUserEnv } from '../use-cli-credentials'

interface UserCredentialFormProps {
  credentialId: string
  /** The user whose variables were opened. Empty for a new user. */
  userId: string
  /** The users who have variables. Choosing one of them loads these, so that saving can't overwrite them unnoticed. */
  holders: string[]
  save: AppMutation<UserEnvChange, unknown>
  onBack: () => void
}

const schema = z.object({ env: userEnvSchema })

type Values = z.infer<typeof schema>

export function UserCredentialForm({ credentialId, userId, holders, save, onBack }: UserCredentialFormProps) {
  const { t } = useTexts('cli-credentials')
  const [chosen, setChosen] = useState(userId)
  const [text, setText] = useState(userId)
  // An id that was typed or pasted completely needn't be chosen from the list.
  const { results } = useUserPicker(text, undefined, 'tenant_user')
  const person = results.some(({ id }) => id === text.trim()) ? text.trim() : chosen
  const owner = holders.includes(person) ? person : ''
  const stored = useCliUserEnv(credentialId, owner)
  const isKnown = !owner || stored.data !== undefined
  // While another user's variables load, the stored values are empty. So only typed values are carried over.
  const form = useForm(schema, { env: (owner && stored.data) || {} })

  async function submit(_: Values, merge: MergeEdits<Values>) {
    if (!owner && Object.keys(envToSend(form.values.env)).length === 0) {
      toast.error(t('userCredentials.envRequired'))
      throw new Error('Nothing to save')
    }
    await save.mutateAsync({ userId: person, buildEnv: (env) => merge({ env }).env })
  }

  const list = (
    <EnvRowList
      {...form.field('env')}
      stored={form.stored.env}
      getError={(name) => form.getError(`env.${name}`)}
      isHidden={({ name, isStored }) => isStored || looksLikeSecretKey(name)}
      namePlaceholder={t('userCredentials.envKey')}
      anyName
    />
  )
  return (
    <Form form={form} whileSaving="editable" onSubmit={submit} onSaved={onBack} closableWhileSaving>
      <Field label={t('userCredentials.userId')}>
        {(control) => (
          <UserPickerCombobox
            {...control}
            // Otherwise the values that are being saved would be shown beside another user's name.
            disabled={form.isSaving}
            source="tenant_user"
            value={text}
            onChange={setText}
            onSelect={(id) => {
              setChosen(id.trim())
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
        <EditedWhileSavingNotice />
        <Button type="button" variant="outline" disabled={form.isSaving} onClick={onBack}>
          {t('common:back')}
        </Button>
        <Button
          type="submit"
          // The field must contain a known user, and their stored variables must have loaded.
          disabled={!isKnown || !person || text.trim() !== person}
          loading={form.isSaving}
        >
          {t('common:save')}
        </Button>
      </DialogFooter>
    </Form>
  )
}
