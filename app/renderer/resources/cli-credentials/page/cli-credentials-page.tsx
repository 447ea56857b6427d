import { KeyRound, Pencil, Plus, ShieldCheck, Trash2, Users } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Button } from '@/foundation/ui/button'
import { ConfirmDialog } from '@/foundation/ui/confirm-dialog'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { RowActions } from '@/foundation/ui/row-actions'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { Table, TableActions, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/foundation/ui/table'
import { useDialog } from '@/foundation/ui/use-dialog'
import type { CliCredential } from '../cli-credential'
import { CliCredentialFormDialog } from '../form/cli-credential-form-dialog'
import { CliGrantsDialog } from '../grants/cli-grants-dialog'
import { useCliCredentialChanges, useCliCredentials } from '../use-cli-credentials'
import { CLIUserCredentialsDialog } from '../users/cli-user-credentials-dialog'

/** The command-line programs that agents may run. */
export function CliCredentialsPage() {
  const { t } = useTexts('cli-credentials')
  const query = useCliCredentials()
  const { remove } = useCliCredentialChanges()
  const form = useDialog<{ credential?: CliCredential }>()
  const grants = useDialog<CliCredential>()
  const users = useDialog<CliCredential>()
  const deleting = useDialog<CliCredential>()
  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={
          <>
            <RefreshButton refreshing={query.isFetching} />
            <Button type="button" onClick={() => form.open({})}>
              <Plus />
              {t('addCredential')}
            </Button>
          </>
        }
      />
      <DataState
        query={query}
        skeleton={<TableSkeleton rows={5} />}
        isEmpty={(items) => items.length === 0}
        empty={<EmptyState icon={KeyRound} title={t('emptyTitle')} description={t('emptyDescription')} />}
      >
        {(items) => (
          <Table>
            <TableHeader>
              <TableRow>
                <TableHead>{t('columns.binary')}</TableHead>
                <TableHead>{t('common:description')}</TableHead>
                <TableHead>{t('columns.scope')}</TableHead>
                <TableHead>{t('common:enabled')}</TableHead>
                <TableHead>{t('columns.timeout')}</TableHead>
                <TableHead actions>{t('common:actions')}</TableHead>
              </TableRow>
            </TableHeader>
            <TableBody>
              {items.map((credential) => (
                <TableRow key={credential.id}>
                  <TableCell className="md:min-w-52 md:max-w-80">
                    <span className="wrap-anywhere flex items-center gap-2 font-medium">
                      <KeyRound aria-hidden className="size-4 shrink-0 text-muted-foreground" />
                      {credential.binary_name}
                    </span>
                    {credential.binary_path && (
                      <span className="wrap-anywhere block font-mono text-muted-foreground text-xs">
                        {credential.binary_path}
                      </span>
                    )}
                  </TableCell>
                  <TableCell className="truncate md:w-full md:max-w-0" title={credential.description}>
                    {credential.description || '—'}
                  </TableCell>
                  <TableCell>
                    <Badge variant={credential.is_global ? 'outline' : 'secondary'}>
                      {credential.is_global ? t('common:global') : t('restricted')}
                    </Badge>
                  </TableCell>
                  <TableCell>
                    <Badge variant={credential.enabled ? 'default' : 'secondary'}>
                      {t(credential.enabled ? 'common:enabled' : 'common:disabled')}
                    </Badge>
                  </TableCell>
                  <TableCell className="tabular-nums">
                    {credential.timeout_seconds ? `${credential.timeout_seconds}s` : '—'}
                  </TableCell>
                  <TableActions>
                    <RowActions
                      actions={[
                        {
                          label: t('grants.title', { name: credential.binary_name }),
                          icon: ShieldCheck,
                          onSelect: () => grants.open(credential),
                        },
                        {
                          label: t('userCredentials.title'),
                          icon: Users,
                          onSelect: () => users.open(credential),
                        },
                        { label: t('common:edit'), icon: Pencil, onSelect: () => form.open({ credential }) },
                        {
                          label: t('common:delete'),
                          icon: Trash2,
                          destructive: true,
                          onSelect: () => deleting.open(credential),
                        },
                      ]}
                    />
                  </TableActions>
                </TableRow>
              ))}
            </TableBody>
          </Table>
        )}
      </DataState>
      {form.subject && (
        <CliCredentialFormDialog key={`form ${form.opening}`} {...form.dialog} credential={form.subject.credential} />
      )}
      {grants.subject && (
        <CliGrantsDialog key={`grants ${grants.opening}`} {...grants.dialog} binary={grants.subject} />
      )}
      {users.subject && (
        <CLIUserCredentialsDialog key={`users ${users.opening}`} {...users.dialog} binary={users.subject} />
      )}
      <ConfirmDialog
        {...deleting.dialog}
        title={t('delete.title')}
        description={t('delete.description', { name: deleting.subject?.binary_name ?? '' })}
        confirmLabel={t('delete.confirmLabel')}
        variant="destructive"
        onConfirm={() => deleting.subject && remove.mutateAsync(deleting.subject.id)}
      />
    </div>
  )
}
