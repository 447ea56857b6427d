import { useQuery } from '@tanstack/react-query'
import type { FileContent } from '@/files/file-browser'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { Clients } from '@/foundation/connection/clients'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWs } from '@/foundation/connection/use-ws'
import { rowOf } from '@/foundation/data/row-of'
import { useChange } from '@/foundation/data/use-change'
import { withoutNulls } from '@/foundation/data/without-nulls'
import type { FileEntry } from '@/foundation/files/file-tree'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'

/** Who may use a skill: its owner, agents and users it was granted to, or every agent; in the order of the cycle. */
export const SKILL_VISIBILITIES = ['private', 'internal', 'public'] as const
export type SkillVisibility = (typeof SKILL_VISIBILITIES)[number]

export interface Skill {
  /** One without it can be read, but not changed. */
  id?: string
  /** Unique, and what filters store. */
  name: string
  description?: string
  /** Where it comes from. */
  source?: string
  visibility?: SkillVisibility
  version?: number
  tags?: string[] | null
  /** Who uploaded it. */
  author?: string
  /** Comes with the platform. */
  is_system?: boolean
  /** False when it is off for everybody. */
  enabled?: boolean
  /** The workspace's own word on it, if it has one. */
  tenant_enabled?: boolean | null
  /** `archived` while it lacks what it needs to run. */
  status?: string
  /** A package of the system by its name, others as `pip:name` or `npm:name`. */
  missing_deps?: string[] | null
  /** The instructions, in Markdown. Only where one skill was asked for. */
  content?: string
}

type SkillChanges = Pick<Skill, 'name' | 'description' | 'visibility' | 'tags'>

interface SkillVersions {
  versions?: number[] | null
  current: number
}

export interface SkillUploadResult {
  /** `unchanged` when the server had the same content already. */
  status?: string
  /** The skill is stored, but something it needs isn't there. */
  deps_warning?: string
  deps_errors?: string[] | null
}

export interface SkillRuntimeStatus {
  ready: boolean
  runtimes?: { name: string; available: boolean }[] | null
}

const NO_SKILLS: Skill[] = []
const { skills: keys } = queryKeys

/** The workspace's skills: empty until loaded and when they can't be. */
export function useSkills() {
  const ws = useWs()
  const query = useQuery({
    queryKey: keys.all,
    queryFn: () => loadSkills(ws),
    staleTime: 60_000,
    // Skills are also changed by the agents themselves: whoever opens a screen wants the latest.
    refetchOnMount: 'always',
  })
  return { skills: query.data ?? NO_SKILLS, query }
}

async function loadSkills(ws: GatewayClient): Promise<Skill[]> {
  return ((await ws.call<{ skills?: Skill[] | null }>('skills.list'))?.skills ?? []).map(withoutNulls)
}

/** One skill with its instructions. */
export function useSkill(name: string) {
  const ws = useWs()
  return useQuery({ queryKey: [...keys.all, 'detail', name], queryFn: () => ws.call<Skill>('skills.get', { name }) })
}

/** Whether what core skills run on is there. */
export function useSkillRuntimes() {
  const http = useHttp()
  return useQuery({
    queryKey: [...keys.all, 'runtimes'],
    queryFn: () => http.get<SkillRuntimeStatus>('/v1/skills/runtimes'),
    staleTime: 300_000,
  }).data
}

export function useSkillVersions(id: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [...keys.all, 'versions', id],
    queryFn: () => http.get<SkillVersions>(`${addressOf(id)}/versions`),
  })
}

/** The files of a version, or of the current one while none is given. */
export function useSkillFiles(id: string, version: number | undefined) {
  const http = useHttp()
  return useQuery({
    queryKey: [...keys.all, 'files', id, version],
    queryFn: async () =>
      (await http.get<{ files?: FileEntry[] | null }>(`${addressOf(id)}/files`, versionQuery(version)))?.files ?? [],
  })
}

export function useSkillFileContent(id: string, path: string | undefined, version: number | undefined) {
  const http = useHttp()
  return useQuery({
    queryKey: [...keys.all, 'file', id, path, version],
    // A whole path travels as one segment.
    queryFn: () => http.get<FileContent>(`${addressOf(id)}/files/${pathSegment(path ?? '')}`, versionQuery(version)),
    enabled: path !== undefined,
  })
}

/** Stores one skill. Its row in the upload window tells how it went. */
export function useUploadSkill() {
  return useChange({
    send: (file: File, { http }) => {
      const form = new FormData()
      form.append('file', file)
      return http.upload<SkillUploadResult>('/v1/skills/upload', form)
    },
    stale: [keys.all],
    failed: false,
  })
}

interface SkillUpdate {
  id: string
  changesOver: (stored: Skill) => SkillChanges
}

/** `changesOver` gets the skill as it is stored by then. */
export function useUpdateSkill() {
  return useSkillUpdate(async ({ id, changesOver }: SkillUpdate, { http, ws }) =>
    http.put(addressOf(id), changesOver(rowOf(await loadSkills(ws), id))),
  )
}

export function useSetSkillVisibility() {
  return useSkillUpdate(({ id, visibility }: Pick<Skill, 'visibility'> & { id: string }, { http }) =>
    http.put(addressOf(id), { visibility }),
  )
}

export function useDeleteSkill() {
  const { t } = useTexts('skills')
  return useChange({
    send: (id: string, { http }) => http.delete(addressOf(id)),
    writes: (id) => ['skill', id],
    stale: [keys.all],
    done: t('toast.deleted'),
    failed: t('toast.deleteFailed'),
  })
}

/** For everybody on the platform. */
export function useToggleSkill() {
  const { t } = useTexts('skills')
  return useChange({
    send: ({ id, enabled }: { id: string; enabled: boolean }, { http }) =>
      http.post(`${addressOf(id)}/toggle`, { enabled }),
    writes: ({ id }) => ['skill', id],
    stale: [keys.all],
    failed: t('toast.updateFailed'),
  })
}

/** For this workspace only; without a word of its own it follows the platform. */
export function useTenantSkillConfig() {
  return useSkillUpdate(({ id, enabled }: { id: string; enabled?: boolean }, { http }) => {
    const address = `${addressOf(id)}/tenant-config`
    return enabled === undefined ? http.delete(address) : http.put(address, { enabled })
  })
}

/** Looks again at what every skill needs. */
export function useRescanDeps() {
  const { t } = useTexts('skills')
  return useChange({
    key: ['rescan-deps'],
    send: (_, { http }) => http.post<{ updated?: number }>('/v1/skills/rescan-deps', {}),
    stale: [keys.all],
    done: ({ updated = 0 }) => {
      if (updated > 0) return t('toast.rescanUpdated', { count: updated })
      toast.info(t('toast.rescanNoChanges'))
    },
    failed: t('toast.rescanFailed'),
  })
}

/** Takes a dependency as skills list it. Its entry in the panel tells how it went. */
export function useInstallDep() {
  return useChange({
    key: ['install-dep'],
    async send(dep: string, { http }) {
      const answer = await http.post<{ ok?: boolean; error?: string }>('/v1/skills/install-dep', { dep })
      if (answer?.ok !== true) throw new Error(answer?.error || 'install failed')
    },
    stale: [keys.all],
    failed: false,
  })
}

function useSkillUpdate<Input extends { id: string }>(send: (input: Input, clients: Clients) => Promise<unknown>) {
  const { t } = useTexts('skills')
  return useChange({
    send,
    writes: ({ id }) => ['skill', id],
    stale: [keys.all],
    done: t('toast.updated'),
    failed: t('toast.updateFailed'),
  })
}

const addressOf = (id: string) => `/v1/skills/${pathSegment(id)}`

/** As a text, since a plain 0 isn't sent. */
const versionQuery = (version: number | undefined) => ({ version: version?.toString() })
