import { Pencil, Trash2 } from 'lucide-react'
import { Activity, useState } from 'react'
import { useAgentLabel } from '@/agents/use-agent-label'
import { useAgents } from '@/agents/use-agents'
import { getMutationErrorMessage } from '@/foundation/errors/get-error-message'
import { useFreshRecord } from '@/foundation/form/use-fresh-record'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { DataState } from '@/foundation/ui/data-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { Skeleton } from '@/foundation/ui/skeleton'
import { TitledDialog } from '@/foundation/ui/titled-dialog'
import type { CliAgentGrant, CliCredential } from '../cli-credential'
import { useCliCredentialGrants } from '../use-cli-credentials'
import { CliGrantEditor } from './cli-grant-editor'

interface CliGrantsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  binary: CliCredential
}

/** The agents that may use a credential, with their own limits. */
export function CliGrantsDialog({ open, onOpenChange, binary }: CliGrantsDialogProps) {
  const { t } = useTexts('cli-credentials')
  const { agents } = useAgents()
  const { query: cached, save, revoke } = useCliCredentialGrants(binary.id, open)
  const query = useFreshRecord(cached)
  const [edited, setEdited] = useState<CliAgentGrant>()
  /**
   * The grants with an editor. Hidden editors stay mounted, so that they keep their input. `undefined` is the new
   * grant.
   */
  const [opened, setOpened] = useState<(CliAgentGrant | undefined)[]>([undefined])
  const [error, setError] = useState<string>()
  const agentLabel = useAgentLabel()

  function edit(grant: CliAgentGrant) {
    setEdited(grant)
    setOpened((all) => (all.some((one) => one?.id === grant.id) ? all : [...all, grant]))
  }

  /** Closes the editor of a grant. The user may have opened another one since then, which stays. */
  function close(id: string) {
    setEdited((current) => (current?.id === id ? undefined : current))
    setOpened((all) => all.filter((one) => one?.id !== id))
  }

  async function revokeGrant(id: string) {
    setError(undefined)
    await revoke.mutateAsync(id).then(
      () => close(id),
      (failure) => setError(getMutationErrorMessage(failure) || t('grants.toast.revokeFailed')),
    )
  }

  return (
    <TitledDialog
      open={open}
      onOpenChange={onOpenChange}
      size="2xl"
      title={t('grants.title', { name: binary.binary_name })}
    >
      <DataState
        query={query}
        skeleton={<Skeleton className="h-14" />}
        isEmpty={(grants) => grants.length === 0}
        empty={null}
      >
        {(grants) => (
          <section className="flex flex-col gap-2">
            <h3 className="font-medium text-sm">{t('grants.current')}</h3>
            <RowList>
              {grants.map((grant) => (
                <ListRow
                  key={grant.id}
                  onOpen={() => edit(grant)}
                  selected={edited?.id === grant.id}
                  icon={edited?.id === grant.id && <Pencil aria-hidden className="size-3.5" />}
                  title={agentLabel(grant.agent_id) ?? grant.agent_id}
                  details={<Overrides grant={grant} />}
                  status={!grant.enabled && <Badge variant="secondary">{t('common:disabled')}</Badge>}
                  actions={
                    <IconButton
                      label={t('grants.revoke')}
                      disabled={revoke.isPending || save.isPending}
                      onClick={() => revokeGrant(grant.id)}
                    >
                      <Trash2 />
                    </IconButton>
                  }
                />
              ))}
            </RowList>
          </section>
        )}
      </DataState>
      {error && (
        <p role="alert" className="wrap-anywhere text-danger text-sm">
          {error}
        </p>
      )}
      {opened.map((grant) => (
        <Activity key={grant?.id ?? 'new'} mode={grant?.id === edited?.id ? 'visible' : 'hidden'}>
          <CliGrantEditor
            binary={binary}
            agents={agents}
            grant={query.data?.find(({ id }) => id === grant?.id) ?? grant}
            save={save}
            onDone={() => grant && close(grant.id)}
          />
        </Activity>
      ))}
    </TitledDialog>
  )
}

function Overrides({ grant }: { grant: CliAgentGrant }) {
  const { t } = useTexts('cli-credentials')
  const { deny_args, deny_verbose, timeout_seconds, tips } = grant
  const overrides = [
    typeof timeout_seconds === 'number' && `timeout: ${timeout_seconds}s`,
    deny_args && `deny: ${deny_args.length} rules`,
    deny_verbose && `deny verbose: ${deny_verbose.length} rules`,
    tips && `tips: ${tips}`,
  ].filter((text) => !!text)
  if (overrides.length === 0) return t('grants.usingDefaults')
  return <span className="font-mono">{overrides.join(' · ')}</span>
}
