import { useState } from 'react'
import { useHttp } from '@/foundation/connection/use-ws'
import { type AgentArchiveManifest, readAgentManifest } from './agent-manifest'

export interface AgentArchive {
  file: File
  manifest: AgentArchiveManifest
}

/** Reads what a chosen archive holds: a JSON file here, any other on the server. */
export function useAgentArchive() {
  const http = useHttp()
  const [archive, setArchive] = useState<AgentArchive>()
  const [state, setState] = useState<'ready' | 'reading' | 'failed'>('ready')

  async function read(file: File): Promise<AgentArchiveManifest | undefined> {
    setState('reading')
    const manifest = await contentOf(file).then(readAgentManifest, () => undefined)
    setState(manifest ? 'ready' : 'failed')
    setArchive(manifest && { file, manifest })
    return manifest
  }

  function contentOf(file: File): Promise<unknown> {
    if (file.name.endsWith('.json')) return file.text().then(JSON.parse)
    const form = new FormData()
    form.append('file', file)
    return http.upload('/v1/agents/import/preview', form)
  }

  return {
    archive,
    isReading: state === 'reading',
    hasFailed: state === 'failed',
    read,
    forget: () => setArchive(undefined),
  }
}
