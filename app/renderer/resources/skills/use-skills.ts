import { useQuery } from '@tanstack/react-query'
import type { FileContent } from '@/files/file-browser'
import { queryKeys } from '@/foundation/cache/query-keys'
import type { Clients } from '@/foundation/connection/clients'
import type { GatewayClient } from '@/foundation/connection/gateway-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWs } from '@/foundation/connection/use-ws'
import { findByIdOrThrow } from '@/foundation/data/find-by-id-or-throw'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import type { FileEntry } from '@/foundation/files/file-tree'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'

/**
 * Who may use a skill: its owner, the agents and users with a grant, or every agent. Clicking the badge follows this
 * order.
 */
export const SKILL_VISIBILITIES = ['private', 'internal', 'public'] as const
export type SkillVisibility = (typeof SKILL_VISIBILITIES)[number]

export interface Skill {
  /** A skill without an id can be read, but not changed. */
  id?: string
  /** Unique. Filters store it. */
  name: string
  description?: string
  /** Where the skill comes from. */
  source?: string
  visibility?: SkillVisibility
  version?: number
  tags?: string[] | null
  /** The user who uploaded it. */
  author?: string
  /** Whether it is part of the platform. */
  is_system?: boolean
  /** False if it is turned off for all workspaces. */
  enabled?: boolean
  /** The workspace's own setting, which overrides `enabled`. */
  tenant_enabled?: boolean | null
  /** `archived` while a dependency is missing. */
  status?: string
  /** System packages by their name, others as `pip:name` or `npm:name`. */
  missing_deps?: string[] | null
  /** The instructions, in Markdown. Lists don't contain them. */
  content?: string
}

type SkillChanges = Pick<Skill, 'name' | 'description' | 'visibility' | 'tags'>

interface SkillVersions {
  versions?: number[] | null
  current: number
}

export interface SkillUploadResult {
  /** `unchanged` if the server already had the same content. */
  status?: string
  /** Set if the skill was stored, but lacks a dependency. */
  deps_warning?: string
  deps_errors?: string[] | null
}

export interface SkillRuntimeStatus {
  ready: boolean
  runtimes?: { name: string; available: boolean }[] | null
}

const NO_SKILLS: Skill[] = []
const { skills: keys } = queryKeys

/** The workspace's skills. Empty until they have loaded, or if that fails. */
export function useSkills() {
  const ws = useWs()
  const query = useQuery({
    queryKey: keys.all,
    queryFn: () => loadSkills(ws),
    staleTime: 60_000,
    // Agents can change skills, too, so each screen fetches the latest ones.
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

/** Whether the runtimes of the platform's skills are installed. */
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
    queryFn: () => http.get<SkillVersions>(`${skillPath(id)}/versions`),
  })
}

/** The files of a version, by default of the current one. */
export function useSkillFiles(id: string, version: number | undefined) {
  const http = useHttp()
  return useQuery({
    queryKey: [...keys.all, 'files', id, version],
    queryFn: async () =>
      (await http.get<{ files?: FileEntry[] | null }>(`${skillPath(id)}/files`, versionQuery(version)))?.files ?? [],
  })
}

export function useSkillFileContent(id: string, path: string | undefined, version: number | undefined) {
  const http = useHttp()
  return useQuery({
    queryKey: [...keys.all, 'file', id, path, version],
    // The whole path is encoded as a single segment.
    queryFn: () => http.get<FileContent>(`${skillPath(id)}/files/${pathSegment(path ?? '')}`, versionQuery(version)),
    enabled: path !== undefined,
  })
}

/** Uploads one skill. The upload dialog shows the result, so there are no toasts. */
export function useUploadSkill() {
  return useAppMutation({
    mutationFn: (file: File, { http }) => {
      const form = new FormData()
      form.append('file', file)
      return http.upload<SkillUploadResult>('/v1/skills/upload', form)
    },
    invalidates: [keys.all],
    errorToast: false,
  })
}

interface SkillUpdate {
  id: string
  buildChanges: (stored: Skill) => SkillChanges
}

/** The callback gets the latest stored version of the skill. */
export function useUpdateSkill() {
  return useSkillUpdate(async ({ id, buildChanges }: SkillUpdate, { http, ws }) =>
    http.put(skillPath(id), buildChanges(findByIdOrThrow(await loadSkills(ws), id))),
  )
}

export function useSetSkillVisibility() {
  return useSkillUpdate(({ id, visibility }: Pick<Skill, 'visibility'> & { id: string }, { http }) =>
    http.put(skillPath(id), { visibility }),
  )
}

export function useDeleteSkill() {
  const { t } = useTexts('skills')
  return useAppMutation({
    mutationFn: (id: string, { http }) => http.delete(skillPath(id)),
    writes: (id) => ['skill', id],
    invalidates: [keys.all],
    successToast: t('toast.deleted'),
    errorToast: t('toast.deleteFailed'),
  })
}

/** Turns a skill on or off for all workspaces. */
export function useToggleSkill() {
  const { t } = useTexts('skills')
  return useAppMutation({
    mutationFn: ({ id, enabled }: { id: string; enabled: boolean }, { http }) =>
      http.post(`${skillPath(id)}/toggle`, { enabled }),
    writes: ({ id }) => ['skill', id],
    invalidates: [keys.all],
    errorToast: t('toast.updateFailed'),
  })
}

/** Turns a skill on or off for this workspace. Without `enabled`, it follows the platform's setting again. */
export function useTenantSkillConfig() {
  return useSkillUpdate(({ id, enabled }: { id: string; enabled?: boolean }, { http }) => {
    const path = `${skillPath(id)}/tenant-config`
    return enabled === undefined ? http.delete(path) : http.put(path, { enabled })
  })
}

/** Makes the server check the dependencies of all skills again. */
export function useRescanDeps() {
  const { t } = useTexts('skills')
  return useAppMutation({
    mutationKey: ['rescan-deps'],
    mutationFn: (_, { http }) => http.post<{ updated?: number }>('/v1/skills/rescan-deps', {}),
    invalidates: [keys.all],
    successToast: ({ updated = 0 }) => {
      if (updated > 0) return t('toast.rescanUpdated', { count: updated })
      toast.info(t('toast.rescanNoChanges'))
    },
    errorToast: t('toast.rescanFailed'),
  })
}

/** Installs a dependency from a skill's `missing_deps`. The panel shows the result, so there are no toasts. */
export function useInstallDep() {
  return useAppMutation({
    mutationKey: ['install-dep'],
    async mutationFn(dep: string, { http }) {
      const response = await http.post<{ ok?: boolean; error?: string }>('/v1/skills/install-dep', { dep })
      if (response?.ok !== true) throw new Error(response?.error || 'install failed')
    },
    invalidates: [keys.all],
    errorToast: false,
  })
}

function useSkillUpdate<Input extends { id: string }>(send: (input: Input, clients: Clients) => Promise<unknown>) {
  const { t } = useTexts('skills')
  return useAppMutation({
    mutationFn: send,
    writes: ({ id }) => ['skill', id],
    invalidates: [keys.all],
    successToast: t('toast.updated'),
    errorToast: t('toast.updateFailed'),
  })
}

const skillPath = (id: string) => `/v1/skills/${pathSegment(id)}`

/** Converted to text, because the client omits a plain 0. */
const versionQuery = (version: number | undefined) => ({ version: version?.toString() })
