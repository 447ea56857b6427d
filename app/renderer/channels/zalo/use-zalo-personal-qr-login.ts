import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { LostAnswer } from '@/foundation/connection/api-error'
import { pathSegment } from '@/foundation/connection/path-segment'
import { useHttp } from '@/foundation/connection/use-http'
import { useWsCall } from '@/foundation/connection/use-ws-call'
import { useWsEvent } from '@/foundation/connection/use-ws-event'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { needsReauth } from '../channel-health'
import type { ChannelInstance } from '../channel-instance'
import { toChannel } from '../use-channel-instances'
import { useChannels } from '../use-channels'

declare module '@/foundation/connection/gateway-events' {
  interface GatewayPayloads {
    'zalo.personal.qr.code': { instance_id: string; png_b64: string }
    'zalo.personal.qr.done': { instance_id: string; success: boolean; error?: string }
  }
}

export interface ZaloQrLogin {
  /** `idle`: nothing was started yet. */
  status: 'idle' | 'waiting' | 'done' | 'error'
  /** The latest code, a PNG in Base64; the backend may send a fresh one at any time. */
  qrPng?: string
  errorMsg?: string
}

/**
 * Signs a personal Zalo account in by a code that its owner scans, beginning as soon as this is on screen. The outcome
 * comes as an event; how long a code is good is the backend's affair.
 */
export function useZaloPersonalQrLogin(instanceId: string, onDone: () => void) {
  const { t } = useTexts('zalo')
  const { call, loading } = useWsCall('zalo.personal.qr.start')
  const [login, setLogin] = useState<ZaloQrLogin>({ status: 'idle' })
  const latest = useRef(0)
  /** An attempt whose end wasn't told yet. */
  const isOpen = useRef(false)
  /** The server ends the open attempt for a new one, and tells so while that is being started. */
  const endsFormer = useRef(false)
  /** What it told then. A former attempt may also have gone with its connection: then it is the new one that ended. */
  const endTold = useRef<string>(null)
  const isSignedOut = useIsSignedOut(instanceId)
  /** As it was when all this began. Who signs in again unasked is signed in all the time, which tells nothing. */
  const wasSignedOut = useRef(false)

  async function start() {
    if (!instanceId) return
    latest.current += 1
    const attempt = latest.current
    endsFormer.current = isOpen.current
    isOpen.current = true
    endTold.current = null
    setLogin({ status: 'waiting' })
    try {
      await call({ instance_id: instanceId })
      const errorMsg = endTold.current
      if (errorMsg === null) return
      await new Promise((resolve) => setTimeout(resolve, LONGEST_WAIT_FOR_CODE))
      if (attempt === latest.current)
        setLogin((now) => (now.status === 'waiting' && !now.qrPng ? { status: 'error', errorMsg } : now))
    } catch (failure) {
      if (attempt !== latest.current) return
      isOpen.current = failure instanceof LostAnswer
      // It begins anew as soon as the connection is back.
      if (isOpen.current && !useAuthStore.getState().connected) return
      const errorMsg = (failure instanceof Error && failure.message) || t('qr.startFailed')
      setLogin((now) => (now.status === 'waiting' ? { status: 'error', errorMsg } : now))
    }
  }

  function succeed() {
    isOpen.current = false
    setLogin({ status: 'done' })
    onDone()
  }

  const begin = useEffectEvent(async () => {
    if (login.status === 'done') return
    if (!isOpen.current) {
      void start()
      wasSignedOut.current = await isSignedOut().catch(() => false)
      return
    }
    const isConfirmed = wasSignedOut.current && !(await isSignedOut().catch(() => true))
    // Its end may have been told by now.
    if (!isOpen.current) return
    if (isConfirmed) succeed()
    else void start()
  })
  const connected = useAuthStore((state) => state.connected)
  // A moment later, since development runs effects twice. After a lost connection, whose events nobody heard, it begins
  // anew, unless the code was confirmed meanwhile.
  useEffect(() => {
    if (!connected) return
    const timer = setTimeout(() => begin())
    return () => clearTimeout(timer)
  }, [connected])

  useWsEvent('zalo.personal.qr.code', (code) => {
    if (code.instance_id !== instanceId) return
    setLogin((now) => (now.status === 'done' ? now : { status: 'waiting', qrPng: code.png_b64 }))
  })

  useWsEvent('zalo.personal.qr.done', (outcome) => {
    if (outcome.instance_id !== instanceId || login.status === 'done') return
    if (outcome.success) succeed()
    else if (loading && endsFormer.current) {
      endsFormer.current = false
      endTold.current = outcome.error ?? t('qr.loginFailed')
    } else {
      isOpen.current = false
      setLogin({ status: 'error', errorMsg: outcome.error ?? t('qr.loginFailed') })
    }
  })

  return { ...login, loading, start }
}

const LONGEST_WAIT_FOR_CODE = 5000

/** Asks whether the platform has no session of the account, or one that Zalo has ended. */
function useIsSignedOut(instanceId: string) {
  const http = useHttp()
  const { query } = useChannels(
    useAuthStore(({ tenantId }) => tenantId),
    false,
  )
  return async () => {
    const [account, health] = await Promise.all([
      http.get<Partial<ChannelInstance>>(`/v1/channels/instances/${pathSegment(instanceId)}`),
      query.refetch({ cancelRefetch: false, throwOnError: true }),
    ])
    return needsReauth(health.data?.channels[instanceId], toChannel(account))
  }
}
