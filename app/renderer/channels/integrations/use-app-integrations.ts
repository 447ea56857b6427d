import { useQuery, useQueryClient } from '@tanstack/react-query'
import { pathSegment } from '@/foundation/connection/path-segment'
import { apiUrl, openExternalUrl } from '@/foundation/connection/urls'
import { useHttp } from '@/foundation/connection/use-http'
import { useAppMutation } from '@/foundation/data/use-app-mutation'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import type { AppToolkitConnection } from './app-toolkit'

const PATH = '/v1/integrations/composio'

export const CONNECTIONS = ['app-connections']

/** The apps that this user may connect. */
export function useAppIntegrations() {
  const http = useHttp()
  return useQuery({
    queryKey: CONNECTIONS,
    queryFn: async () =>
      (await http.get<{ toolkits?: AppToolkitConnection[] | null }>(`${PATH}/connections`))?.toolkits ?? [],
  })
}

/** Makes the connection service check the sign-in to an app. */
export function useToolkitStatus() {
  const http = useHttp()
  return (toolkit: string) =>
    http.get<Pick<AppToolkitConnection, 'status' | 'connected'>>(`${PATH}/connections/${pathSegment(toolkit)}/status`)
}

/** The mutations of this user's connection to one app. */
export function useToolkitChanges(connection: AppToolkitConnection) {
  const { toolkit } = connection
  const name = connection.name || toolkit
  const cache = useQueryClient()
  const checkStatus = useToolkitStatus()
  const { t } = useTexts('integrations')
  const invalidates = [CONNECTIONS]
  return {
    /** Opens the app's sign-in page in a popup. */
    connect: useAppMutation({
      mutationFn: async (_, { http }) => {
        const response = await http.post<{ auth_url?: string; redirect_url?: string }>(
          `${PATH}/connections/${pathSegment(toolkit)}/connect`,
          { callback_url: apiUrl(`${PATH}/callback`).href },
        )
        const url = response?.auth_url || response?.redirect_url
        if (!url || !(await openExternalUrl(url, 'width=960,height=760')))
          throw new Error('There is no sign-in page to open')
      },
      invalidates,
      successToast: [t('signIn.opened'), t('signIn.openedDesc')],
      errorToast: () => [t('signIn.startFailed'), t('signIn.startFailedDesc')],
    }),
    refresh: useLazyQuery({
      queryFn: async () => {
        await checkStatus(toolkit)
        await cache.invalidateQueries({ queryKey: CONNECTIONS })
        toast.success(t('refreshed'), name)
      },
      errorToast: () => [`${t('refreshFailed')}: ${name}`, t('refreshFailedDesc')],
    }),
    disconnect: useAppMutation({
      mutationFn: (_, { http }) => http.delete(`${PATH}/connections/${pathSegment(toolkit)}`),
      invalidates,
      successToast: t('disconnected'),
      errorToast: () => [`${t('disconnectFailed')}: ${name}`, t('disconnectFailedDesc')],
    }),
  }
}
