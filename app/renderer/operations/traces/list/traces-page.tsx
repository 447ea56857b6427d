import { useDeferredValue, useState } from 'react'
import { useParams } from 'react-router'
import { useAgentChoices } from '@/agents/use-agent-choices'
import { useChannelInstances } from '@/channels/use-channel-instances'
import { useContactResolver } from '@/foundation/people/use-contact-resolver'
import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Count } from '@/foundation/ui/count'
import { FilterBar } from '@/foundation/ui/filter-bar'
import { FilterSelect } from '@/foundation/ui/filter-select'
import { PageHeader } from '@/foundation/ui/page-header'
import { RefreshButton } from '@/foundation/ui/refresh-button'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import { useDialog } from '@/foundation/ui/use-dialog'
import { TraceDetailDialog } from '../detail/trace-detail-dialog'
import { SPAN_TYPES, type SpanType, type Trace } from '../trace'
import { useStopRun } from '../use-trace-actions'
import { useTraceErrors, useTraces } from '../use-traces'
import { ToolNameFilter } from './tool-name-filter'
import { TraceErrorsTab } from './trace-errors-tab'
import { TraceListTab } from './trace-list-tab'

export function TracesPage() {
  const { t } = useTexts('traces')
  const { id: pathId } = useParams()
  const [chosenTab, setTab] = useState<'traces' | 'errors'>('traces')
  // Deferred, so that the tab reacts to the click before its table is rendered.
  const tab = useDeferredValue(chosenTab)
  const [agentId, setAgentId] = useState('')
  const [channel, setChannel] = useState('')
  const [toolName, setToolName] = useState('')
  const [spanType, setSpanType] = useState<SpanType | ''>('')
  const opened = useDialog<string>(pathId)

  const traces = useTraces({ agentId, channel })
  // Also loaded while the other tab is active, for the number in the tab's label.
  const errors = useTraceErrors({ agentId, channel, toolName, spanType })
  const agentChoices = useAgentChoices()
  const { instances } = useChannelInstances()
  const rows = [...(traces.query.data?.items ?? []), ...(errors.query.data?.items ?? [])]
  const { resolve } = useContactResolver(rows.map(({ user_id }) => user_id))

  const stopRun = useStopRun()
  // Only one run can be stopped at a time, regardless of the button.
  const stop = async (trace: Trace) => {
    if (!stopRun.isPending) await stopRun.mutate(trace)
  }

  const isFiltered = !!(agentId || channel || (tab === 'errors' && (toolName || spanType)))
  function clear() {
    setAgentId('')
    setChannel('')
    setToolName('')
    setSpanType('')
  }

  const shown = tab === 'traces' ? traces : errors
  const errorCount = errors.pagination.total
  return (
    <div className="flex flex-col gap-5">
      <PageHeader
        title={t('title')}
        description={t('description')}
        actions={<RefreshButton refreshing={shown.query.isFetching} />}
      />
      <Tabs value={chosenTab} onValueChange={setTab}>
        <TabsList>
          <TabsTrigger value="traces">{t('tabs.traces')}</TabsTrigger>
          <TabsTrigger value="errors">
            {t('tabs.errors')}
            {errorCount > 0 && (
              <Badge variant="destructive">
                <Count value={errorCount} />
              </Badge>
            )}
          </TabsTrigger>
        </TabsList>
        <FilterBar>
          <FilterSelect
            label={t('filters.agent')}
            allLabel={t('filters.allAgents')}
            value={agentId}
            onChange={setAgentId}
            choices={agentChoices}
          />
          <FilterSelect
            label={t('filters.channel')}
            allLabel={t('filters.allChannels')}
            value={channel}
            onChange={setChannel}
            choices={instances.map(({ name, display_name }) => ({ value: name, label: display_name || name }))}
          />
          {tab === 'errors' && (
            <>
              <ToolNameFilter value={toolName} onChange={setToolName} label={t('filters.toolName')} />
              <FilterSelect
                label={t('filters.stepType')}
                allLabel={t('filters.allStepTypes')}
                value={spanType}
                onChange={setSpanType}
                choices={SPAN_TYPES}
              />
            </>
          )}
        </FilterBar>
        <TabsContent value="traces">
          {tab === 'traces' && (
            <TraceListTab
              {...traces}
              onClear={isFiltered && clear}
              resolve={resolve}
              onOpen={opened.open}
              onStop={stop}
            />
          )}
        </TabsContent>
        <TabsContent value="errors">
          {tab === 'errors' && (
            <TraceErrorsTab {...errors} onClear={isFiltered && clear} resolve={resolve} onOpen={opened.open} />
          )}
        </TabsContent>
      </Tabs>
      {opened.subject && (
        <TraceDetailDialog {...opened.dialog} traceId={opened.subject} onNavigate={opened.open} onStop={stop} />
      )}
    </div>
  )
}
