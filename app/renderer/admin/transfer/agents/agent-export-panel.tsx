import { useQuery } from '@tanstack/react-query'
import { Info } from 'lucide-react'
import { useState } from 'react'
import type { ArchiveResult } from '@/admin/streamed-operations/use-archive-download'
import { useStreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { useAgentLabel } from '@/agents/use-agent-label'
import { useAgents } from '@/agents/use-agents'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useRefetchWhenShown } from '@/foundation/hooks/use-refetch-when-shown'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { SegmentedControl } from '@/foundation/ui/segmented-control'
import { ExportOperationView } from '../export-operation-view'
import { AgentChoice } from './agent-choice'
import {
  type AgentExportPreview,
  EXPORT_PRESETS,
  exportSections,
  isSameSet,
  requestedSections,
} from './export-sections'
import { SectionToggleList } from './section-toggle-list'

const PRESET_NAMES = Object.keys(EXPORT_PRESETS) as (keyof typeof EXPORT_PRESETS)[]

export function AgentExportPanel() {
  const { t } = useTexts('import-export')
  const { agents } = useAgents()
  const agentLabel = useAgentLabel()
  const [agentId, setAgentId] = useState('')
  const [selected, setSelected] = useState(new Set(EXPORT_PRESETS.standard))
  const operation = useStreamedOperation<ArchiveResult>()
  const agent = agents.find(({ id }) => id === agentId)
  const query = useAgentExportPreview(agent?.id)
  useRefetchWhenShown(query)
  const preview = query.data

  if (operation.status !== 'idle') return <ExportOperationView operation={operation} defaultName="export.tar.gz" />
  return (
    <div className="flex flex-col gap-4">
      <Alert icon={<Info />}>
        <AlertDescription>{t('export.infoNote')}</AlertDescription>
      </Alert>
      <AgentChoice
        label={t('export.agent')}
        placeholder={t('export.agentPlaceholder')}
        value={agentId}
        onChange={setAgentId}
      />
      {agent && (
        <>
          <div className="flex flex-wrap items-center gap-2 text-sm">
            {t('export.presetsLabel')}:
            <SegmentedControl
              label={t('export.presetsLabel')}
              value={PRESET_NAMES.find((name) => isSameSet(selected, EXPORT_PRESETS[name])) ?? ''}
              onChange={(name) => name && setSelected(new Set(EXPORT_PRESETS[name]))}
              choices={PRESET_NAMES.map((name) => ({ value: name, label: t(`presets.${name}`) }))}
            />
          </div>
          <div className="flex flex-col gap-1.5">
            <SectionToggleList sections={exportSections(preview)} selected={selected} onChange={setSelected} />
            <p className="text-muted-foreground text-xs">{t('export.wholeSections')}</p>
          </div>
          <div className="flex items-center justify-end gap-3 text-sm">
            <span className="truncate text-muted-foreground">{agentLabel(agent.id)}</span>
            <Button
              type="button"
              disabled={selected.size === 0}
              onClick={() =>
                operation.get(`/v1/agents/${pathSegment(agent.id)}/export`, {
                  sections: requestedSections(selected),
                  stream: true,
                })
              }
            >
              {t('export.startExport')}
            </Button>
          </div>
        </>
      )}
    </div>
  )
}

/** The number of items in each section. If it can't be loaded, the list shows no numbers. */
function useAgentExportPreview(agentId: string | undefined) {
  const http = useHttp()
  return useQuery({
    queryKey: ['export-preview', agentId],
    queryFn: async () => {
      const path = `/v1/agents/${pathSegment(agentId ?? '')}/export/preview`
      return withoutNulls((await http.get<AgentExportPreview | undefined>(path)) ?? {})
    },
    enabled: !!agentId,
    staleTime: 60_000,
  })
}
