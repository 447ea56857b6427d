import { useQuery, useQueryClient } from '@tanstack/react-query'
import { apiAddress, openExternalUrl } from '@/foundation/connection/addresses'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useChange } from '@/foundation/data/use-change'
import { useReading } from '@/foundation/data/use-reading'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import type { AppToolkitConnection } from './app-toolkit'

const ADDRESS = '/v1/integrations/composio'

export const CONNECTIONS = ['app-connections']

/** The apps that this user may connect. */
export function useAppIntegrations() {
  const http = useHttp()
  return useQuery({
    queryKey: CONNECTIONS,
    queryFn: async () =>
      (await http.get<{ toolkits?: AppToolkitConnection[] | null }>(`${ADDRESS}/connections`))?.toolkits ?? [],
  })
}

/** Makes the connection service check the sign-in to an app. */
export function useToolkitStatus() {
  const http = useHttp()
  return (toolkit: string) =>
    http.get<Pick<AppToolkitConnection, 'status' | 'connected'>>(
      `${ADDRESS}/connections/${pathSegment(toolkit)}/status`,
    )
}

/** The mutations of this user's connection to one app. */
export function useToolkitChanges(connection: AppToolkitConnection) {
  const { toolkit } = connection
  const name = connection.name || toolkit
  const cache = useQueryClient()
  const checkStatus = useToolkitStatus()
  const { t } = useTexts('integrations')
  const stale = [CONNECTIONS]
  return {
    /** Opens the app's sign-in page in a popup. */
    connect: useChange({
      send: async (_, { http }) => {
        const answer = await http.post<{ auth_url?: string; redirect_url?: string }>(
          `${ADDRESS}/connections/${pathSegment(toolkit)}/connect`,
          { callback_url: apiAddress(`${ADDRESS}/callback`).href },
        )
        const address = answer?.auth_url || answer?.redirect_url
        if (!address || !(await openExternalUrl(address, 'width=960,height=760')))
          throw new Error('There is no sign-in page to open')
      },
      stale,
      done: [t('signIn.opened'), t('signIn.openedDesc')],
      failed: () => [t('signIn.startFailed'), t('signIn.startFailedDesc')],
    }),
    refresh: useReading({
      read: async () => {
        await checkStatus(toolkit)
        await cache.invalidateQueries({ queryKey: CONNECTIONS })
        toast.success(t('refreshed'), name)
      },
      failed: () => [`${t('refreshFailed')}: ${name}`, t('refreshFailedDesc')],
    }),
    disconnect: useChange({
      send: (_, { http }) => http.delete(`${ADDRESS}/connections/${pathSegment(toolkit)}`),
      stale,
      done: t('disconnected'),
      failed: () => [`${t('disconnectFailed')}: ${name}`, t('disconnectFailedDesc')],
    }),
  }
}
