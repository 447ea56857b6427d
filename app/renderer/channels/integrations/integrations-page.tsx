import { Blocks, RotateCw, TriangleAlert, Unplug } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { IconButton } from '@/foundation/ui/icon-button'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { ListRow, RowList } from '@/foundation/ui/row-list'
import { TableSkeleton } from '@/foundation/ui/skeleton'
import { type Status, StatusBadge } from '@/foundation/ui/status-badge'
import { IntegrationBrandIcon } from '../integration-brand-icon'
import { type AppToolkitConnection, accountOf, googleAccountsOf, stateOf, type ToolkitState } from './app-toolkit'
import { useAppIntegrations, useToolkitChanges } from './use-app-integrations'
import { useSignInWatch } from './use-sign-in-watch'

/** The apps that the workspace allows. Each user connects them with their own accounts. */
export function IntegrationsPage() {
  const { t } = useTexts('integrations')
  const query = useAppIntegrations()
  const watch = useSignInWatch()
  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={<RefreshButton refreshing={query.isFetching} />}
      />
      <GoogleWarnings connections={query.data ?? []} />
      <DataState
        query={query}
        skeleton={<TableSkeleton />}
        isEmpty={(toolkits) => toolkits.length === 0}
        empty={<EmptyState icon={Blocks} title={t('empty')} />}
      >
        {(toolkits) => (
          <RowList>
            {toolkits.map((connection) => (
              <ToolkitRow key={connection.toolkit} connection={connection} watch={watch} />
            ))}
          </RowList>
        )}
      </DataState>
    </div>
  )
}

const STATUS_OF_STATE: Record<ToolkitState, Status> = {
  connected: 'success',
  pending: 'warning',
  error: 'error',
  disconnected: 'default',
  unknown: 'default',
}

interface ToolkitRowProps {
  connection: AppToolkitConnection
  watch: ReturnType<typeof useSignInWatch>
}

function ToolkitRow({ connection, watch }: ToolkitRowProps) {
  const { t } = useTexts('integrations')
  const { toolkit, name } = connection
  const { connect, refresh, disconnect } = useToolkitChanges(connection)
  const state = stateOf(connection)
  const account = state === 'connected' && accountOf(connection)
  return (
    <ListRow
      icon={<IntegrationBrandIcon slug={toolkit || name} />}
      title={name || toolkit}
      details={account && t('connectedAs', { account })}
      status={<StatusBadge status={STATUS_OF_STATE[state]} label={t(`status.${state}`)} />}
      actions={
        <>
          <Button
            type="button"
            variant="outline"
            size="sm"
            className="mr-1"
            disabled={refresh.isFetching || disconnect.isPending}
            onClick={() => connect.mutateAsync().then(() => void watch.follow(toolkit), watch.stop)}
          >
            {t(state === 'connected' ? 'reconnect' : 'connect')}
          </Button>
          <IconButton
            label={t('refresh')}
            disabled={connect.isPending || disconnect.isPending}
            onClick={() => refresh.fetch()}
          >
            <RotateCw />
          </IconButton>
          <IconButton
            label={t('disconnect')}
            disabled={connect.isPending || refresh.isFetching}
            onClick={() => disconnect.mutate()}
          >
            <Unplug />
          </IconButton>
        </>
      }
    />
  )
}

/** An assistant that works across Google apps may confuse their accounts. */
function GoogleWarnings({ connections }: { connections: AppToolkitConnection[] }) {
  const { t } = useTexts('integrations')
  const accounts = googleAccountsOf(connections)
  const reused = accounts.filter(([, toolkits]) => toolkits.length > 1)
  const warnings = [
    ...(accounts.length > 1 ? [t('googleWarnings.multipleEmails')] : []),
    ...reused.map(([email, toolkits]) => t('googleWarnings.reusedEmail', { email, toolkits: toolkits.join(', ') })),
  ]
  return warnings.map((warning) => (
    <Alert key={warning} tone="warning" icon={<TriangleAlert />}>
      <AlertDescription>{warning}</AlertDescription>
    </Alert>
  ))
}
