import { getChannelStatusPresentation } from '@/channels/channel-health'
import { ChannelTypeIcon } from '@/channels/channel-type-icon'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Nothing, Row, Rows, Unknown } from './health-rows'
import { Panel } from './panel'
import type { OverviewData } from './use-overview-data'

export function ChannelPanel({ data }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  return (
    <Panel title={t('systemHealth.channels')} link={{ label: t('systemHealth.manage'), to: ROUTES.CHANNELS }}>
      <ChannelRows data={data} />
    </Panel>
  )
}

const MAX_CHANNELS = 6

function ChannelRows({ data }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  const { channels, channelInstances, loading } = data
  if (!channels) return <Unknown loading={loading} />
  const entries = Object.entries(channels)
  if (entries.length === 0)
    return (
      <Nothing text={t('systemHealth.noChannels')} link={{ label: t('systemHealth.connect'), to: ROUTES.CHANNELS }} />
    )
  const active = entries.filter(([, { running }]) => running).length
  return (
    <Rows summary={t('systemHealth.channelsActive', { active, total: entries.length, count: entries.length })}>
      {entries.slice(0, MAX_CHANNELS).map(([id, status]) => {
        const name = status.display_name || status.name || id
        const { label, dotClass } = getChannelStatusPresentation(status, status.enabled ?? true, t)
        const type = channelInstances?.find((instance) => instance.id === id)?.channel_type
        return (
          <Row key={id} name={name} dotClass={dotClass} label={label}>
            <ChannelTypeIcon channelType={type} decorative title={name} className="size-4 shrink-0" />
          </Row>
        )
      })}
      {entries.length > MAX_CHANNELS && (
        <li className="text-muted-foreground text-xs">
          {t('systemHealth.moreChannels', { count: entries.length - MAX_CHANNELS })}
        </li>
      )}
    </Rows>
  )
}
