import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-ws'
import { useChange } from '@/foundation/data/use-change'
import { useReading } from '@/foundation/data/use-reading'
import { withoutNulls } from '@/foundation/data/without-nulls'
import { useTexts } from '@/foundation/texts/use-texts'
import type {
  CheckBinaryResult,
  CliAgentGrant,
  CliAgentGrantBody,
  CliCredential,
  CliCredentialBody,
  CliCredentialPreset,
  CliUserCredential,
} from './cli-credential'
import type { Env } from './env-rows'

const CREDENTIALS = ['cli-credentials']
const ADDRESS = '/v1/cli-credentials'
const addressOf = (id: string) => `${ADDRESS}/${pathSegment(id)}`

export function useCliCredentials() {
  const http = useHttp()
  return useQuery({
    queryKey: CREDENTIALS,
    queryFn: async () => {
      const { items } = await http.get<{ items?: CliCredential[] | null }>(ADDRESS)
      // A list of names that is null tells that there are none, and a missing one nothing.
      return (items ?? []).map((one) => ({ ...EMPTY, ...withoutNulls(one), env_keys: one.env_keys }))
    },
    placeholderData: keepPreviousData,
  })
}

/** What the server may leave out. A form must not take it for the defaults of a new one, which let all agents in. */
const EMPTY = { description: '', deny_args: [], deny_verbose: [], tips: '', is_global: false, enabled: false }

/** Programs with all that they usually need, by key. */
export function useCliCredentialPresets() {
  const http = useHttp()
  const { data = NO_PRESETS } = useQuery({
    queryKey: [...CREDENTIALS, 'presets'],
    queryFn: async () => {
      const { presets } = await http.get<{ presets?: Record<string, CliCredentialPreset | null> }>(`${ADDRESS}/presets`)
      return Object.entries(presets ?? {}).flatMap(([key, preset]) => (preset ? [{ key, ...preset }] : []))
    },
    staleTime: 300_000,
  })
  return data
}

const NO_PRESETS: ({ key: string } & CliCredentialPreset)[] = []

/** The names of its stored variables, which not every list tells. */
export function useCliEnvKeys(credential: CliCredential | undefined) {
  const http = useHttp()
  const known = credential && credential.env_keys !== undefined ? (credential.env_keys ?? []) : undefined
  return useQuery({
    queryKey: [...CREDENTIALS, credential?.id, 'env-keys'],
    queryFn: async () => (await http.get<CliCredential>(addressOf(credential?.id ?? ''))).env_keys ?? [],
    initialData: known,
    enabled: !!credential && !known,
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnWindowFocus: false,
    gcTime: 0,
  })
}

export function useCliCredentialChanges() {
  const { t } = useTexts('cli-credentials')
  const http = useHttp()
  const stale = [CREDENTIALS]
  return {
    create: useChange({
      send: (body: CliCredentialBody) => http.post(ADDRESS, body),
      stale,
      done: (_, { binary_name }) => [t('toast.created'), t('toast.createdMessage', { name: binary_name })],
      failed: t('toast.createFailed'),
    }),
    update: useChange({
      send: ({ id, body }: { id: string; body: CliCredentialBody }) => http.put(addressOf(id), body),
      stale,
      done: t('toast.updated'),
      failed: t('toast.updateFailed'),
    }),
    remove: useChange({
      send: (id: string) => http.delete(addressOf(id)),
      stale,
      done: t('toast.deleted'),
      failed: t('toast.deleteFailed'),
    }),
  }
}

export function useCheckBinary() {
  const http = useHttp()
  return useReading({
    read: (binary_name: string) => http.post<CheckBinaryResult>(`${ADDRESS}/check-binary`, { binary_name }),
    // Under the field.
    failed: false,
  })
}

/** A closed window reads nothing: its credential may have been deleted since. */
export function useCliCredentialGrants(credentialId: string, enabled: boolean) {
  const { t } = useTexts('cli-credentials')
  const http = useHttp()
  const address = `${addressOf(credentialId)}/agent-grants`
  const queryKey = [...CREDENTIALS, credentialId, 'grants']
  const query = useQuery({
    queryKey,
    queryFn: async () => {
      const { grants } = await http.get<{ grants?: CliAgentGrant[] | null }>(address)
      return (grants ?? []).map((grant) => ({ ...grant, enabled: !!grant.enabled }))
    },
    enabled,
  })
  const save = useChange({
    send: ({ id, body }: { id?: string; body: CliAgentGrantBody }) =>
      id ? http.put(`${address}/${pathSegment(id)}`, body) : http.post(address, body),
    stale: [queryKey],
    done: (_, { id }) => t(id ? 'grants.toast.updated' : 'grants.toast.created'),
    failed: (failure, { id }) => [t(id ? 'grants.toast.updateFailed' : 'grants.toast.createFailed'), failure.message],
  })
  const revoke = useChange({
    send: (id: string) => http.delete(`${address}/${pathSegment(id)}`),
    stale: [queryKey],
    done: t('grants.toast.revoked'),
    failed: t('grants.toast.revokeFailed'),
  })
  return { query, save, revoke }
}

const usersOf = (credentialId: string) => `${addressOf(credentialId)}/user-credentials`

export function useCliUserCredentials(credentialId: string, enabled: boolean) {
  const { t } = useTexts('cli-credentials')
  const http = useHttp()
  const queryKey = [...CREDENTIALS, credentialId, 'users']
  const query = useQuery({
    queryKey,
    queryFn: async () =>
      (await http.get<{ user_credentials?: CliUserCredential[] | null }>(usersOf(credentialId))).user_credentials ?? [],
    enabled,
    staleTime: 0,
    gcTime: 0,
  })
  const save = useChange({
    send: ({ userId, env }: { userId: string; env: Env }) =>
      http.put(`${usersOf(credentialId)}/${pathSegment(userId)}`, { env }),
    stale: [queryKey],
    done: t('userCredentials.saved'),
    failed: t('userCredentials.saveFailed'),
  })
  const remove = useChange({
    send: (userId: string) => http.delete(`${usersOf(credentialId)}/${pathSegment(userId)}`),
    stale: [queryKey],
    done: t('userCredentials.deleted'),
    failed: t('userCredentials.deleteFailed'),
  })
  return { query, save, remove }
}

/** The variables of one person. They hold secrets, so nothing of them is kept. */
export function useCliUserEnv(credentialId: string, userId: string | undefined) {
  const http = useHttp()
  return useQuery({
    queryKey: ['cli-user-env', credentialId, userId],
    queryFn: async () =>
      (await http.get<{ env?: Env | null }>(`${usersOf(credentialId)}/${pathSegment(userId ?? '')}`)).env ?? {},
    enabled: !!userId,
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnWindowFocus: false,
    gcTime: 0,
  })
}
