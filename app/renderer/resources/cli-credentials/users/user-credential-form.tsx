import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import type { Change } from '@/foundation/data/use-change'
import { Field } from '@/foundation/form/fields'
import { useUnsavedWarning } from '@/foundation/hooks/use-unsaved-warning'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { DialogFooter } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import { UserPickerCombobox } from '@/foundation/ui/user-picker-combobox'
import { EnvRowList, newRow } from '../env-row-list'
import { type Env, type EnvRow, envOf, looksLikeSecretKey } from '../env-rows'
import { useCliUserEnv } from '../use-cli-credentials'

interface UserCredentialFormProps {
  credentialId: string
  /** Whose variables they are; empty for somebody new. */
  userId: string
  save: Change<{ userId: string; env: Env }, unknown>
  onBack: () => void
}

export function UserCredentialForm({ credentialId, userId, save, onBack }: UserCredentialFormProps) {
  const { t } = useTexts('cli-credentials', 'common')
  const stored = useCliUserEnv(credentialId, userId || undefined)
  const [picked, setPicked] = useState(userId)
  const [text, setText] = useState(userId)
  const [rows, setRows] = useState<EnvRow[]>()
  const [filled, setFilled] = useState<Env>()
  // Once: a later reading doesn't take away what was typed.
  if (stored.data && !filled) {
    setFilled(stored.data)
    setRows(Object.entries(stored.data).map(([name, value]) => newRow(name, value, true)))
  }
  const [blank] = useState(() => [newRow()])
  const shown = rows?.length ? rows : blank
  const isLoaded = !userId || stored.isSuccess
  const forgetEdits = useUnsavedWarning(
    rows !== undefined && JSON.stringify(envOf(rows)) !== JSON.stringify(filled ?? {}),
  )

  async function submit() {
    const env = envOf(shown)
    if (!userId && Object.keys(env).length === 0) return toast.error(t('userCredentials.envRequired'))
    await save.run({ userId: picked.trim(), env }).then(
      () => {
        forgetEdits()
        onBack()
      },
      () => {},
    )
  }

  const list = (
    <EnvRowList
      rows={shown}
      onChange={setRows}
      isHidden={({ name, isStored }) => isStored || looksLikeSecretKey(name)}
      namePlaceholder={t('userCredentials.envKey')}
      disabled={save.isRunning}
    />
  )
  return (
    <>
      <Field label={t('userCredentials.userId')}>
        {(control) => (
          <UserPickerCombobox
            {...control}
            source="tenant_user"
            value={text}
            onChange={setText}
            onSelect={(id) => {
              setPicked(id)
              setText(id)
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
        {userId ? (
          <DataState query={stored} retryLabel={t('userCredentials.tryAgain')} skeleton={<Skeleton className="h-16" />}>
            {() => list}
          </DataState>
        ) : (
          list
        )}
      </fieldset>
      <DialogFooter>
        <Button type="button" variant="outline" disabled={save.isRunning} onClick={onBack}>
          {t('common:back')}
        </Button>
        <Button
          type="button"
          // What stands in the picker must be the person who was picked, and nothing stored may be unknown.
          disabled={!isLoaded || !picked.trim() || text !== picked}
          waits={save.isRunning}
          onClick={submit}
        >
          {t('common:save')}
        </Button>
      </DialogFooter>
    </>
  )
}
