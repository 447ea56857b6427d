import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { isConnected } from './app-toolkit'
import { CONNECTIONS, useToolkitStatus } from './use-app-integrations'

const POLL_INTERVAL = 3000
const MAX_CHECKS = 40

/**
 * Watches a sign-in in a popup: it polls the status for two minutes, and listens for the message that the popup's last
 * page sends. Only the latest sign-in is watched, and only while the screen is shown.
 */
export function useSignInWatch() {
  const { t } = useTexts('integrations')
  const queryClient = useQueryClient()
  const checkStatus = useToolkitStatus()
  const current = useRef<AbortController>(undefined)
  const refetch = () => queryClient.invalidateQueries({ queryKey: CONNECTIONS })
  const stop = () => current.current?.abort()

  async function follow(toolkit: string) {
    stop()
    const watch = new AbortController()
    current.current = watch
    for (let check = 0; check < MAX_CHECKS; check++) {
      await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL))
      if (watch.signal.aborted) return
      try {
        const response = await checkStatus(toolkit)
        if (watch.signal.aborted) return
        await refetch()
        if (isConnected(response)) return toast.success(t('signIn.completed'))
      } catch {
        return watch.signal.aborted || toast.error(t('signIn.checkFailed'), t('signIn.checkFailedDesc'))
      }
    }
    if (!watch.signal.aborted) toast.error(t('signIn.pendingTimeout'), t('signIn.pendingTimeoutDesc'))
  }

  const handleMessage = useEffectEvent(({ origin, data }: MessageEvent) => {
    if (origin !== window.location.origin || data?.type !== 'tavelmir:composio-oauth') return
    stop()
    void refetch()
    if (data.status === 'success') toast.success(t('signIn.completed'))
    else if (data.status === 'failed') toast.error(t('signIn.failed'), t('signIn.failedDesc'))
    else toast.success(t('signIn.pendingUpdate'), t('signIn.pendingUpdateDesc'))
  })
  useEffect(() => {
    const listen = (event: MessageEvent) => handleMessage(event)
    window.addEventListener('message', listen)
    return () => {
      window.removeEventListener('message', listen)
      current.current?.abort()
    }
  }, [])

  return { follow, stop }
}
