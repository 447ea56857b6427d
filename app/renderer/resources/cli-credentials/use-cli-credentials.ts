import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { isNotFound } from '@/foundation/connection/api-error'
import type { HttpClient } from '@/foundation/connection/http-client'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { findByIdOrThrow } from '@/foundation/data/find-by-id-or-throw'
import { withoutNulls } from '@/foundation/data/normalize-rows'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { useTexts } from '@/foundation/texts/use-texts'
import type { LoadedData } from '@/foundation/ui/data-state'
import type {
  CheckBinaryResult,
  CliAgentGrant,
  CliAgentGrantBody,
  CliCredential,
  CliCredentialBody,
  CliCredentialPreset,
  CliUserCredential,
} from './cli-credential'
import { type Env, envToSend } from './env-rows'

const CREDENTIALS = ['cli-credentials']
const CREDENTIALS_PATH = '/v1/cli-credentials'
const credentialPath = (id: string) => `${CREDENTIALS_PATH}/${pathSegment(id)}`

export function useCliCredentials() {
  const http = useHttp()
  return useQuery({
    queryKey: CREDENTIALS,
    queryFn: async () => {
      const { items } = await http.get<{ items?: CliCredential[] | null }>(CREDENTIALS_PATH)
      return (items ?? []).map(normalizeCredential)
    },
    placeholderData: keepPreviousData,
  })
}

function normalizeCredential(credential: CliCredential): CliCredential {
  // If `env_keys` is null, there are no variables. If it is missing, their names are unknown.
  return { ...EMPTY, ...withoutNulls(credential), env_keys: credential.env_keys }
}

/**
 * The values of fields that the server may omit. The defaults of a new credential would be wrong, because they give
 * access to all agents.
 */
const EMPTY = {
  description: '',
  deny_args: [],
  deny_verbose: [],
  timeout_seconds: 30,
  tips: '',
  is_global: false,
  enabled: false,
}

/** Presets for common programs, with their keys. */
export function useCliCredentialPresets() {
  const http = useHttp()
  const { data = NO_PRESETS } = useQuery({
    queryKey: [...CREDENTIALS, 'presets'],
    queryFn: async () => {
      const { presets } = await http.get<{ presets?: Record<string, CliCredentialPreset | null> }>(
        `${CREDENTIALS_PATH}/presets`,
      )
      return Object.entries(presets ?? {}).flatMap(([key, preset]) => (preset ? [{ key, ...preset }] : []))
    },
    staleTime: 300_000,
  })
  return data
}

const NO_PRESETS: ({ key: string } & CliCredentialPreset)[] = []

/** The credential with the names of its stored variables. They are fetched if the list doesn't contain them. */
export function useNamedCliCredential(credential: CliCredential | undefined): LoadedData<CliCredential> {
  const http = useHttp()
  const isNamed = credential?.env_keys !== undefined
  const query = useQuery({
    queryKey: [...CREDENTIALS, credential?.id, 'named'],
    queryFn: () => loadCredential(http, credential?.id ?? ''),
    enabled: !!credential && !isNamed,
    gcTime: 0,
  })
  return isNamed ? { data: credential, error: null, refetch: query.refetch } : query
}

async function loadCredential(http: HttpClient, id: string): Promise<CliCredential> {
  return normalizeCredential(await http.get<CliCredential>(credentialPath(id)))
}

export function useCliCredentialChanges() {
  const { t } = useTexts('cli-credentials')
  const invalidates = [CREDENTIALS]
  return {
    create: useAppMutation({
      creates: true,
      mutationFn: (body: CliCredentialBody, { http }) => http.post(CREDENTIALS_PATH, body),
      invalidates,
      successToast: (_, { binary_name }) => [t('toast.created'), t('toast.createdMessage', { name: binary_name })],
      errorToast: t('toast.createFailed'),
    }),
    /** Replaces the whole credential. The callback gets the latest stored version. */
    update: useAppMutation({
      mutationFn: async (
        { id, buildBody }: { id: string; buildBody: (stored: CliCredential) => CliCredentialBody },
        { http },
      ) => http.put(credentialPath(id), buildBody(await loadCredential(http, id))),
      writes: ({ id }) => ['cli-credential', id],
      invalidates,
      successToast: t('toast.updated'),
      errorToast: t('toast.updateFailed'),
    }),
    remove: useAppMutation({
      mutationFn: (id: string, { http }) => http.delete(credentialPath(id)),
      writes: (id) => ['cli-credential', id],
      invalidates,
      successToast: t('toast.deleted'),
      errorToast: t('toast.deleteFailed'),
    }),
  }
}

export function useCheckBinary() {
  return useLazyQuery({
    queryFn: (binary_name: string, { http }) =>
      http.post<CheckBinaryResult>(`${CREDENTIALS_PATH}/check-binary`, { binary_name }),
    // The form shows the error below the field.
    errorToast: false,
  })
}

/** A closed dialog fetches nothing, because its credential may have been deleted. */
export function useCliCredentialGrants(credentialId: string, enabled: boolean) {
  const { t } = useTexts('cli-credentials')
  const http = useHttp()
  const path = `${credentialPath(credentialId)}/agent-grants`
  const queryKey = [...CREDENTIALS, credentialId, 'grants']
  async function load(): Promise<CliAgentGrant[]> {
    const { grants } = await http.get<{ grants?: CliAgentGrant[] | null }>(path)
    return (grants ?? []).map((grant) => ({ ...grant, enabled: !!grant.enabled }))
  }
  const query = useQuery({
    queryKey,
    queryFn: load,
    enabled,
  })
  const save = useAppMutation({
    async mutationFn({ id, buildBody }: GrantChange) {
      if (!id) return http.post(path, buildBody())
      return http.put(`${path}/${pathSegment(id)}`, buildBody(findByIdOrThrow(await load(), id)))
    },
    writes: ['cli-grants', credentialId],
    invalidates: [queryKey],
    successToast: (_, { id }) => t(id ? 'grants.toast.updated' : 'grants.toast.created'),
    errorToast: (error, { id }) => [t(id ? 'grants.toast.updateFailed' : 'grants.toast.createFailed'), error.message],
  })
  const revoke = useAppMutation({
    mutationFn: (id: string) => http.delete(`${path}/${pathSegment(id)}`),
    writes: ['cli-grants', credentialId],
    invalidates: [queryKey],
    successToast: t('grants.toast.revoked'),
    errorToast: t('grants.toast.revokeFailed'),
  })
  return { query, save, revoke }
}

/** A new grant, or the changes to the grant with this `id`. The callback gets the latest stored version. */
export interface GrantChange {
  id?: string
  buildBody: (stored?: CliAgentGrant) => CliAgentGrantBody
}

const usersPath = (credentialId: string) => `${credentialPath(credentialId)}/user-credentials`

export function useCliUserCredentials(credentialId: string, enabled: boolean) {
  const { t } = useTexts('cli-credentials')
  const http = useHttp()
  const queryKey = [...CREDENTIALS, credentialId, 'users']
  const query = useQuery({
    queryKey,
    queryFn: async () =>
      (await http.get<{ user_credentials?: CliUserCredential[] | null }>(usersPath(credentialId))).user_credentials ??
      [],
    enabled,
    staleTime: 0,
    gcTime: 0,
  })
  const save = useAppMutation({
    async mutationFn({ userId, buildEnv }: UserEnvChange) {
      const stored = await loadUserEnv(http, credentialId, userId).catch((failure: unknown) => {
        if (isNotFound(failure)) return {}
        throw failure
      })
      return http.put(userPath(credentialId, userId), { env: envToSend(buildEnv(stored)) })
    },
    writes: ({ userId }) => ['cli-user-env', credentialId, userId],
    invalidates: [queryKey, [USER_ENV, credentialId]],
    successToast: t('userCredentials.saved'),
    errorToast: t('userCredentials.saveFailed'),
  })
  const remove = useAppMutation({
    mutationFn: (userId: string) => http.delete(userPath(credentialId, userId)),
    writes: (userId) => ['cli-user-env', credentialId, userId],
    invalidates: [queryKey],
    successToast: t('userCredentials.deleted'),
    errorToast: t('userCredentials.deleteFailed'),
  })
  return { query, save, remove }
}

/** The complete set of a user's variables. The callback gets the latest stored version. */
export interface UserEnvChange {
  userId: string
  buildEnv: (stored: Env) => Env
}

const userPath = (credentialId: string, userId: string) => `${usersPath(credentialId)}/${pathSegment(userId)}`

async function loadUserEnv(http: HttpClient, credentialId: string, userId: string): Promise<Env> {
  const { env } = await http.get<{ env?: Record<string, string> | null }>(userPath(credentialId, userId))
  return Object.fromEntries(Object.entries(env ?? {}).map(([name, value]) => [name, value || true]))
}

/** Not below `CREDENTIALS`: other changes there must not refetch secrets. */
const USER_ENV = 'cli-user-env'

/** The variables of one user. They contain secrets, so they aren't kept in the cache. */
export function useCliUserEnv(credentialId: string, userId: string) {
  const http = useHttp()
  return useQuery({
    queryKey: [USER_ENV, credentialId, userId],
    queryFn: () => loadUserEnv(http, credentialId, userId),
    enabled: userId !== '',
    gcTime: 0,
  })
}
