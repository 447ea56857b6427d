import { CircleCheck, ShieldCheck, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { getChannelStatusPresentation } from '@/channels/channel-health'
import { ChannelTypeIcon } from '@/channels/channel-type-icon'
import { normalizeVersion } from '@/foundation/format/numbers'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { Skeleton } from '@/foundation/ui/skeleton'
import { ArrowLink, Panel } from './panel'
import { formatUptime } from './uptime'
import type { OverviewData } from './use-overview-data'

/** How channels, agents and the system itself are doing. */
export function OverviewHealthPanel({ data }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <Panel title={t('systemHealth.channels')} link={{ label: t('systemHealth.manage'), to: ROUTES.CHANNELS }}>
        <ChannelRows data={data} />
      </Panel>
      <Panel title={t('aiWorkforce.title')} link={{ label: t('aiWorkforce.view'), to: ROUTES.AGENTS }}>
        <AgentRows data={data} />
      </Panel>
      <SystemStrip data={data} />
    </div>
  )
}

const MOST_CHANNELS = 6
const MOST_AGENTS = 5

function ChannelRows({ data }: { data: OverviewData }) {
  const { t } = useTexts('overview', 'channels')
  const { channels, channelInstances, isAdmin, loading } = data
  if (isAdmin && !channels) return <Unknown loading={loading} />
  const entries = Object.entries(channels ?? {})
  if (entries.length === 0)
    return (
      <Nothing text={t('systemHealth.noChannels')} link={{ label: t('systemHealth.connect'), to: ROUTES.CHANNELS }} />
    )
  const active = entries.filter(([, { running }]) => running).length
  return (
    <Rows summary={t('systemHealth.channelsActive', { active, total: entries.length })}>
      {entries.slice(0, MOST_CHANNELS).map(([id, status]) => {
        const name = status.display_name || status.name || id
        const { label, dotClass } = getChannelStatusPresentation(status, status.enabled ?? true, t)
        const type = channelInstances?.find((instance) => instance.id === id)?.channel_type
        return (
          <Row key={id} name={name} dotClass={dotClass} label={label}>
            <ChannelTypeIcon channelType={type} decorative title={name} className="size-4 shrink-0" />
          </Row>
        )
      })}
      {entries.length > MOST_CHANNELS && (
        <li className="text-muted-foreground text-xs">
          {t('systemHealth.moreChannels', { count: entries.length - MOST_CHANNELS })}
        </li>
      )}
    </Rows>
  )
}

function AgentRows({ data: { status, loading } }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  if (!status) return <Unknown loading={loading} />
  const agents = status.agents ?? []
  if (agents.length === 0)
    return <Nothing text={t('aiWorkforce.empty')} link={{ label: t('aiWorkforce.create'), to: ROUTES.AGENTS }} />
  const active = agents.filter(({ isRunning }) => isRunning).length
  return (
    <Rows summary={t('aiWorkforce.active', { active, total: agents.length })}>
      {agents.slice(0, MOST_AGENTS).map(({ id, isRunning }) => (
        <Row
          key={id}
          name={id}
          dotClass={isRunning ? 'bg-success-solid' : 'bg-neutral-solid'}
          label={t(isRunning ? 'aiWorkforce.ready' : 'aiWorkforce.idle')}
        />
      ))}
    </Rows>
  )
}

function SystemStrip({ data: { health, isHealthKnown } }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  const isOperational = isHealthKnown && (!health?.database || health.database === 'ok')
  return (
    <section className="flex flex-col gap-1.5 rounded-lg border border-border bg-surface px-4 py-3 text-sm">
      <div className="flex items-center gap-2">
        {isOperational ? (
          <CircleCheck aria-hidden className="size-4 text-success" />
        ) : (
          <TriangleAlert aria-hidden className="size-4 text-warning" />
        )}
        <span className="flex-1 font-medium">
          {t(
            isOperational
              ? 'systemHealth.operational'
              : isHealthKnown
                ? 'systemHealth.impaired'
                : 'systemHealth.unknown',
          )}
        </span>
        {health?.version && <Badge variant="outline">v{normalizeVersion(health.version)}</Badge>}
      </div>
      <div className="flex items-center justify-between gap-3 text-muted-foreground text-xs">
        <span>
          {t('systemHealth.uptime')}: <strong className="text-foreground">{formatUptime(health?.uptime)}</strong>
        </span>
        <span className="flex items-center gap-1">
          <ShieldCheck aria-hidden className="size-3.5" />
          {t('systemHealth.diagnostics')}
        </span>
      </div>
    </section>
  )
}

/** Not loaded yet, or never: that isn't the same as none. */
function Unknown({ loading }: { loading: boolean }) {
  return <div className="p-4 text-muted-foreground text-sm">{loading ? <Skeleton className="h-16" /> : '—'}</div>
}

function Nothing({ text, link }: { text: string; link: { label: string; to: string } }) {
  return (
    <div className="flex flex-col items-center gap-1.5 px-4 py-6 text-center text-muted-foreground text-sm">
      {text}
      <ArrowLink {...link} />
    </div>
  )
}

function Rows({ summary, children }: { summary: string; children: ReactNode }) {
  return (
    <div className="px-4 py-3">
      <p className="mb-2 text-muted-foreground text-xs tabular-nums">{summary}</p>
      <ul className="flex flex-col gap-2">{children}</ul>
    </div>
  )
}

interface RowProps {
  name: string
  label: string
  dotClass: string
  children?: ReactNode
}

function Row({ name, label, dotClass, children }: RowProps) {
  return (
    <li className="flex items-center gap-2 text-sm">
      {children}
      <span className="min-w-0 flex-1 truncate">{name}</span>
      <span aria-hidden className={cn('size-1.5 shrink-0 rounded-full', dotClass)} />
      <span className="text-muted-foreground text-xs">{label}</span>
    </li>
  )
}
