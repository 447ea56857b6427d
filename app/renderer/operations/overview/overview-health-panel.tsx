import { CircleCheck, CircleDashed, ShieldCheck, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { normalizeVersion } from '@/foundation/format/numbers'
import { ROUTES } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { cn } from '@/foundation/ui/cn'
import { Nothing, Row, Rows, Unknown } from './health-rows'
import { Panel } from './panel'
import { formatUptime } from './uptime'
import type { OverviewData } from './use-overview-data'

interface OverviewHealthPanelProps {
  data: OverviewData
  /** Only for admins: other users can't access the status of channels. */
  channelPanel?: ReactNode
}

/** The health of channels, agents and the server. */
export function OverviewHealthPanel({ data, channelPanel }: OverviewHealthPanelProps) {
  const { t } = useTexts('overview')
  return (
    <div className="flex min-w-0 flex-col gap-4">
      {channelPanel}
      <Panel title={t('aiWorkforce.title')} link={{ label: t('aiWorkforce.view'), to: ROUTES.AGENTS }}>
        <AgentRows data={data} />
      </Panel>
      <SystemStrip data={data} />
    </div>
  )
}

const MAX_AGENTS = 5

function AgentRows({ data: { status, loading } }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  if (!status) return <Unknown loading={loading} />
  const agents = status.agents ?? []
  if (agents.length === 0)
    return <Nothing text={t('aiWorkforce.empty')} link={{ label: t('aiWorkforce.create'), to: ROUTES.AGENTS }} />
  const active = agents.filter(({ isRunning }) => isRunning).length
  return (
    <Rows summary={t('aiWorkforce.active', { active, total: agents.length, count: agents.length })}>
      {agents.slice(0, MAX_AGENTS).map(({ id, isRunning }) => (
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

function SystemStrip({ data: { health, isHealthKnown, loading } }: { data: OverviewData }) {
  const { t } = useTexts('overview')
  const isWorking = !health?.database || health.database === 'ok'
  const state = isHealthKnown ? (isWorking ? 'operational' : 'impaired') : loading ? 'checking' : 'unknown'
  const { icon: Icon, colour } = SYSTEM_LOOKS[state]
  return (
    <section className="flex flex-col gap-1.5 rounded-lg border border-border bg-surface px-4 py-3 text-sm">
      <div className="flex items-center gap-2">
        <Icon aria-hidden className={cn('size-4', colour)} />
        <span className="flex-1 font-medium">{t(`systemHealth.${state}`)}</span>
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

const SYSTEM_LOOKS = {
  operational: { icon: CircleCheck, colour: 'text-success' },
  impaired: { icon: TriangleAlert, colour: 'text-warning' },
  unknown: { icon: TriangleAlert, colour: 'text-warning' },
  checking: { icon: CircleDashed, colour: 'text-muted-foreground' },
}
