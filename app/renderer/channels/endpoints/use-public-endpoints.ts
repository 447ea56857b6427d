import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { parseAddress } from '@/foundation/format/web-address'

/**
 * The addresses under which platforms and partners reach the backend. Where its public address isn't told, they are
 * built on the dashboard's own.
 */
export function usePublicEndpoints() {
  const { value, loading } = useSystemConfig('PUBLIC_URL')
  return { loading, addressOf: (path: string) => resolveEndpoint(value || window.location.origin, path) }
}

/** A setting of the platform, empty when there is none or this user may not read it. */
export function useSystemConfig(name: 'PUBLIC_URL' | 'TAVELMIR_FACEBOOK_VERIFY_TOKEN') {
  const http = useHttp()
  const { data, isLoading } = useQuery({
    queryKey: [...queryKeys.config.all, 'system', name],
    queryFn: async () =>
      (await http.get<{ value?: string } | undefined>(`/v1/system-configs/${pathSegment(name)}`))?.value?.trim() ?? '',
    staleTime: 60_000,
  })
  return { value: data ?? '', loading: isLoading }
}

/** The path at the root of the base's host; behind a base that is no full address, as it stands. */
function resolveEndpoint(base: string, path: string): string {
  return parseAddress(path, base)?.href ?? `${base.replace(/\/+$/, '')}${path}`
}
