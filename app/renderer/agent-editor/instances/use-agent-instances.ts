import { useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { showErrorToast } from '@/foundation/data/error-toast'
import { isStoredAs } from '@/foundation/data/is-equal'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { translator } from '@/foundation/texts/translator'
import { useTexts } from '@/foundation/texts/use-texts'

/** The data that a predefined agent keeps about one of its users. */
export interface AgentInstance {
  /** The id of the user or contact. */
  user_id: string
  file_count: number
  last_seen_at?: string
  metadata?: { display_name?: string; chat_title?: string }
}

export interface InstanceFile {
  file_name: string
  content: string
}

/** The agent's notes about the user. */
export const USER_FILE = 'USER.md'

export function useAgentInstances(agentId: string) {
  const http = useHttp()
  return useQuery({
    queryKey: instancesKey(agentId),
    queryFn: async () =>
      (await http.get<{ instances?: AgentInstance[] | null }>(instancesPath(agentId)))?.instances ?? [],
    enabled: !!agentId,
    staleTime: 60_000,
  })
}

interface NotesToSave {
  content: string
  /** The stored texts that may be replaced. */
  replaceable: readonly string[]
}

/**
 * Saves the agent's notes about a user, and creates the user's instance if there is none. If the stored notes aren't
 * among those that may be replaced, nothing is saved and the result is the stored notes.
 */
export function useSaveUserFile(agentId: string, userId: string) {
  const cache = useQueryClient()
  const { t } = useTexts('agents')
  return useAppMutation({
    async mutationFn({ content, replaceable }: NotesToSave, { http }): Promise<string | undefined> {
      const stored = notesIn(await getFiles(http, agentId, userId))
      if (![...replaceable, content].some((known) => isStoredAs(stored, known))) return stored
      await http.put(`${filesPath(agentId, userId)}/${pathSegment(USER_FILE)}`, { content })
      // A refetch that began before the save would restore the old text.
      const queryKey = instanceFilesKey(agentId, userId)
      await cache.cancelQueries({ queryKey })
      cache.setQueryData<InstanceFile[]>(queryKey, (files = []) => [
        ...files.filter(({ file_name }) => file_name !== USER_FILE),
        { file_name: USER_FILE, content },
      ])
    },
    writes: instanceFilesKey(agentId, userId),
    invalidates: [instancesKey(agentId)],
    successToast: (newerNotes) => (newerNotes === undefined ? t('toast.updated') : undefined),
    errorToast: t('toast.updateFailed'),
  })
}

export function useInstanceFiles(agentId: string, userId: string) {
  const http = useHttp()
  return useQuery({
    queryKey: instanceFilesKey(agentId, userId),
    queryFn: ({ signal }) => loadFiles(http, agentId, userId, signal),
    staleTime: 0,
    retry: false,
    refetchOnWindowFocus: false,
  })
}

export function notesIn(files: InstanceFile[] = []): string {
  return files.find(({ file_name }) => file_name === USER_FILE)?.content ?? ''
}

async function getFiles(http: HttpClient, agentId: string, userId: string) {
  return (await http.get<{ files?: InstanceFile[] | null }>(filesPath(agentId, userId)))?.files ?? []
}

async function loadFiles(http: HttpClient, agentId: string, userId: string, signal: AbortSignal) {
  try {
    return await getFiles(http, agentId, userId)
  } catch (failure) {
    // Another instance has been selected since then, so the error isn't shown.
    if (!signal.aborted) showErrorToast(translator.t('agents:toast.instanceFilesFailed'), failure as Error, userId)
    throw failure
  }
}

const instancesKey = (agentId: string) => [...queryKeys.agents.detail(agentId), 'instances']

function instanceFilesKey(agentId: string, userId: string) {
  return [...instancesKey(agentId), userId]
}

function instancesPath(agentId: string) {
  return `/v1/agents/${pathSegment(agentId)}/instances`
}

function filesPath(agentId: string, userId: string) {
  return `${instancesPath(agentId)}/${pathSegment(userId)}/files`
}
