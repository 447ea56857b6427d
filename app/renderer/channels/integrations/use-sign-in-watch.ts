import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef } from 'react'
import { toast } from '@/foundation/session/toast-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { isConnected } from './app-toolkit'
import { CONNECTIONS, useToolkitStatus } from './use-app-integrations'

const PAUSE = 3000
const MOST_CHECKS = 40

/**
 * Follows a sign-in that goes on in another window: by asking every few seconds, for two minutes, and by the message
 * that the window's last page sends. Only the sign-in begun last is followed, and only while the screen is shown.
 */
export function useSignInWatch() {
  const { t } = useTexts('integrations')
  const queryClient = useQueryClient()
  const checkStatus = useToolkitStatus()
  const current = useRef<AbortController>(undefined)
  const readAgain = () => queryClient.invalidateQueries({ queryKey: CONNECTIONS })
  const stop = () => current.current?.abort()

  async function follow(toolkit: string) {
    stop()
    const watch = new AbortController()
    current.current = watch
    for (let check = 0; check < MOST_CHECKS; check++) {
      await new Promise((resolve) => setTimeout(resolve, PAUSE))
      if (watch.signal.aborted) return
      try {
        const answer = await checkStatus(toolkit)
        if (watch.signal.aborted) return
        await readAgain()
        if (isConnected(answer)) return toast.success(t('signIn.completed'))
      } catch {
        return watch.signal.aborted || toast.error(t('signIn.checkFailed'), t('signIn.checkFailedDesc'))
      }
    }
    if (!watch.signal.aborted) toast.error(t('signIn.pendingTimeout'), t('signIn.pendingTimeoutDesc'))
  }

  const hear = useEffectEvent(({ origin, data }: MessageEvent) => {
    if (origin !== window.location.origin || data?.type !== 'tavelmir:composio-oauth') return
    stop()
    void readAgain()
    if (data.status === 'success') toast.success(t('signIn.completed'))
    else if (data.status === 'failed') toast.error(t('signIn.failed'), t('signIn.failedDesc'))
    else toast.success(t('signIn.pendingUpdate'), t('signIn.pendingUpdateDesc'))
  })
  useEffect(() => {
    const listen = (event: MessageEvent) => hear(event)
    window.addEventListener('message', listen)
    return () => {
      window.removeEventListener('message', listen)
      current.current?.abort()
    }
  }, [])

  return { follow, stop }
}
