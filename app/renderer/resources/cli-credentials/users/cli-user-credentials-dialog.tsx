import { KeyRound, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { DialogFooter } from '@/foundation/ui/dialog'
import { IconButton } from '@/foundation/ui/icon-button'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { Skeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { CliCredential } from '../cli-credential'
import { useCliUserCredentials } from '../use-cli-credentials'
import { UserCredentialForm } from './user-credential-form'

interface CLIUserCredentialsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  binary: CliCredential
}

/** Edits variables that single users have instead of the credential's own. */
export function CLIUserCredentialsDialog({ open, onOpenChange, binary }: CLIUserCredentialsDialogProps) {
  const { t } = useTexts('cli-credentials')
  const { query, save, remove } = useCliUserCredentials(binary.id, open)
  /** The user whose variables are being edited: empty for a new user, undefined while the list is shown. */
  const [editedUserId, setEditedUserId] = useState<string>()
  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="xl"
      icon={KeyRound}
      title={t('userCredentials.title')}
      description={t('userCredentials.description', { name: binary.binary_name })}
    >
      {editedUserId === undefined ? (
        <>
          <DataState
            query={query}
            skeleton={<Skeleton className="h-24" />}
            isEmpty={(entries) => entries.length === 0}
            empty={<p className="py-6 text-center text-muted-foreground text-sm">{t('userCredentials.empty')}</p>}
          >
            {(entries) => (
              <RowList>
                {entries.map(({ id, user_id, has_env, env_keys }) => (
                  <ListRow
                    key={id}
                    title={<span className="font-mono">{user_id}</span>}
                    status={has_env && <Badge variant="outline">env</Badge>}
                    details={
                      !!env_keys?.length && (
                        <span className="truncate" title={env_keys.join(', ')}>
                          {env_keys.join(', ')}
                        </span>
                      )
                    }
                    actions={
                      <>
                        <IconButton label={t('common:edit')} onClick={() => setEditedUserId(user_id)}>
                          <Pencil />
                        </IconButton>
                        <IconButton label={t('common:delete')} onClick={() => remove.mutate(user_id)}>
                          <Trash2 />
                        </IconButton>
                      </>
                    }
                  />
                ))}
              </RowList>
            )}
          </DataState>
          <DialogFooter>
            <Button type="button" variant="outline" onClick={() => onOpenChange(false)}>
              {t('common:close')}
            </Button>
            {/* Disabled until the list has loaded: a new set would overwrite that of a user who already has one. */}
            <Button
              type="button"
              // Remounts the button when the list has loaded, so that `autoFocus` applies if the list is empty.
              key={String(query.isSuccess)}
              autoFocus={query.data?.length === 0}
              disabled={!query.isSuccess}
              onClick={() => setEditedUserId('')}
            >
              <Plus />
              {t('userCredentials.add')}
            </Button>
          </DialogFooter>
        </>
      ) : (
        <UserCredentialForm
          credentialId={binary.id}
          userId={editedUserId}
          holders={query.data?.map(({ user_id }) => user_id) ?? []}
          save={save}
          onBack={() => setEditedUserId(undefined)}
        />
      )}
    </TitledDialog>
  )
}
