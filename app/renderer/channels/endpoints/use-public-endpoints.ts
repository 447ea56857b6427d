import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '@/foundation/cache/query-keys'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { parseUrl } from '@/foundation/format/parse-url'

/**
 * The URLs at which platforms and partners reach the backend. If its public URL isn't configured, they are based on the
 * dashboard's own.
 */
export function usePublicEndpoints() {
  const { value, loading } = useSystemConfig('PUBLIC_URL')
  return { loading, addressOf: (path: string) => resolveEndpoint(value || window.location.origin, path) }
}

/** A setting of the platform. Empty if there is none or the user may not read it. */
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

/** Resolves the path at the root of the base's host. If the base isn't a valid URL, the path is appended to it. */
function resolveEndpoint(base: string, path: string): string {
  return parseUrl(path, base)?.href ?? `${base.replace(/\/+$/, '')}${path}`
}
