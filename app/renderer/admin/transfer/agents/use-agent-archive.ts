import { useHttp } from '@/foundation/connection/use-http'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { type AgentArchiveManifest, readAgentManifest } from './agent-manifest'

export interface AgentArchive {
  file: File
  manifest: AgentArchiveManifest
}

/** Reads the manifest of an archive: of a JSON file in the browser, of any other file on the server. */
export function useAgentArchive() {
  const http = useHttp()
  function contentOf(file: File): Promise<unknown> {
    if (file.name.endsWith('.json')) return file.text().then(JSON.parse)
    const form = new FormData()
    form.append('file', file)
    return http.upload('/v1/agents/import/preview', form)
  }

  return useLazyQuery({
    queryFn: async (file: File): Promise<AgentArchive> => {
      const manifest = readAgentManifest(await contentOf(file))
      if (!manifest) throw new Error('The file holds no agent')
      return { file, manifest }
    },
    // The panel shows the error below the file picker.
    errorToast: false,
  })
}
