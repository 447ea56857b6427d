import { CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { OperationView } from '@/admin/streamed-operations/operation-view'
import { useStreamedOperation } from '@/admin/streamed-operations/use-streamed-operation'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { FilePicker, SelectedFile } from '@/foundation/files/file-picker'
import { SelectField, TextField } from '@/foundation/form/fields'
import { isValidSlug, slugify } from '@/foundation/format/slugs'
import { agentPath } from '@/foundation/routes'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button, buttonClasses } from '@/foundation/ui/button'
import { Spinner } from '@/foundation/ui/spinner'
import { AgentChoice } from './agent-choice'
import { MERGE_SECTIONS } from './export-sections'
import { SectionToggleList } from './section-toggle-list'
import { type AgentArchive, useAgentArchive } from './use-agent-archive'

/** Imports an agent from an archive, as a new agent or into an existing one. */
export function AgentImportPanel() {
  const { t } = useTexts('import-export')
  const { data: archive, isFetching, error, fetch: readArchive, reset } = useAgentArchive()
  const operation = useStreamedOperation<{ agent_id?: string }>({ invalidates: [queryKeys.agents.all] })
  const [mode, setMode] = useState<'new' | 'merge'>('new')
  const [name, setName] = useState('')
  const [key, setKey] = useState({ text: '', isTyped: false })
  const [targetId, setTargetId] = useState('')
  const [merged, setMerged] = useState(new Set(['context_files', 'memory']))

  async function pick(file: File) {
    const manifest = (await readArchive(file))?.manifest
    if (!manifest) return
    setKey({ text: manifest.agent_key, isTyped: false })
    setName('')
    if (manifest.sections.agent_config !== true) setMode('merge')
  }

  function startOver() {
    operation.reset()
    reset()
  }

  function start({ file }: AgentArchive) {
    if (mode === 'new')
      return operation.post('/v1/agents/import', { stream: true }, { file, agent_key: key.text, display_name: name })
    const query = { include: [...merged].join(','), stream: true }
    return operation.post(`/v1/agents/${pathSegment(targetId)}/import`, query, { file })
  }

  if (operation.status !== 'idle') {
    const agentId = operation.result?.agent_id
    return (
      <OperationView
        operation={operation}
        headings={{ running: t('import.importing'), complete: t('import.done'), error: t('import.errorTitle') }}
        runningNote={t('teamDontClose')}
        actions={
          (operation.status === 'error' || operation.isCutShort || operation.result) && (
            <>
              <Button type="button" variant="outline" onClick={startOver}>
                {t('import.startImport')}
              </Button>
              {agentId && (
                <Link to={agentPath(agentId)} className={buttonClasses()}>
                  {t('import.openAgent')}
                </Link>
              )}
            </>
          )
        }
      />
    )
  }

  if (isFetching) return <Spinner className="mx-auto my-10 size-5" />
  if (!archive)
    return (
      <div className="flex flex-col gap-3">
        <FilePicker
          label={t('import.filePlaceholder')}
          hint={t('import.file')}
          accept=".tar.gz,.gz,.json,.agent.json"
          onPick={pick}
        />
        {error && (
          <Alert variant="destructive" icon={<CircleAlert />}>
            <AlertDescription>{t('import.errorTitle')}</AlertDescription>
          </Alert>
        )}
      </div>
    )

  const { agent_key, version } = archive.manifest
  const isReady = mode === 'new' ? !key.text || isValidSlug(key.text) : targetId !== ''
  return (
    <div className="flex flex-col gap-4">
      <SelectedFile inKilobytes file={archive.file}>
        {agent_key && (
          <p className="text-muted-foreground text-xs">
            Agent: {agent_key} · v{version}
          </p>
        )}
      </SelectedFile>
      <SelectField<'new' | 'merge'>
        label={t('import.mode')}
        value={mode}
        onChange={setMode}
        choices={[
          { value: 'new', label: t('import.modeNew') },
          { value: 'merge', label: t('import.modeMerge') },
        ]}
      />
      {mode === 'new' ? (
        <div className="grid items-start gap-4 sm:grid-cols-2">
          <TextField
            label={t('import.displayName')}
            placeholder={t('import.displayNamePlaceholder')}
            hint={t('import.displayNameHint')}
            value={name}
            onChange={(text) => {
              setName(text)
              if (!key.isTyped) setKey({ text: slugify(text), isTyped: false })
            }}
          />
          <TextField
            code
            label={t('import.agentKey')}
            placeholder={t('import.agentKeyPlaceholder')}
            value={key.text}
            onChange={(text) => setKey({ text, isTyped: true })}
          />
        </div>
      ) : (
        <>
          <AgentChoice
            label={t('import.targetAgent')}
            placeholder={t('import.targetAgentPlaceholder')}
            value={targetId}
            onChange={setTargetId}
          />
          <SectionToggleList sections={MERGE_SECTIONS} selected={merged} onChange={setMerged} />
        </>
      )}
      <div className="flex justify-end gap-2">
        <Button type="button" variant="outline" onClick={reset}>
          {t('import.file')}
        </Button>
        <Button type="button" disabled={!isReady} onClick={() => start(archive)}>
          {t('import.startImport')}
        </Button>
      </div>
    </div>
  )
}
