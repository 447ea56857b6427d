import { Radio } from 'lucide-react'
import { useNavigate } from 'react-router'
import { ChannelListRow } from '@/channels/channel-list-row'
import { useChannelInstances } from '@/channels/use-channel-instances'
import { channelPath, ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DataState } from '@/foundation/ui/data-state'
import { EmptyState } from '@/foundation/ui/empty-state'
import { RowList } from '@/foundation/ui/row-list'
import { TableSkeleton } from '@/foundation/ui/skeleton'

/** The channels on which the agent answers. A channel that is assigned to another agent is removed from the list. */
export function AgentChannelsTab({ agentId }: { agentId: string }) {
  const { t } = useTexts('agents')
  const navigate = useNavigate()
  const { query, instances, assignAgent } = useChannelInstances()
  const managed = instances.filter((instance) => instance.agent_id === agentId)

  return (
    <DataState
      query={query}
      skeleton={<TableSkeleton rows={3} />}
      isEmpty={() => managed.length === 0}
      empty={
        <EmptyState
          icon={Radio}
          title={t('detail.channels.emptyTitle')}
          description={t('detail.channels.emptyDescription')}
          action={
            <Button type="button" variant="outline" onClick={() => navigate(ROUTES.CHANNELS)}>
              {t('detail.channels.goToChannels')}
            </Button>
          }
        />
      }
    >
      {() => (
        <div className="flex flex-col gap-3">
          <h2 className="font-semibold text-base">
            {t('detail.channels.title')}{' '}
            <span className="font-normal text-muted-foreground tabular-nums">{managed.length}</span>
          </h2>
          <RowList>
            {managed.map((instance) => (
              <ChannelListRow
                key={instance.id}
                instance={instance}
                status={null}
                onClick={() => navigate(channelPath(instance.id))}
                onUpdateAgent={(agent_id) => assignAgent.mutate({ id: instance.id, agent_id })}
              />
            ))}
          </RowList>
        </div>
      )}
    </DataState>
  )
}
