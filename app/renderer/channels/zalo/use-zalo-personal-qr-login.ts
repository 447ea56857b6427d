import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { LostResponseError } from '@/foundation/connection/api-error'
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
  /** The latest QR code, as a PNG in Base64. The backend may send a new one at any time. */
  qrPng?: string
  errorMsg?: string
}

/**
 * Signs in to a personal Zalo account by a QR code that its owner scans. It starts on mount. The outcome arrives as an
 * event; the backend decides how long a code is valid.
 */
export function useZaloPersonalQrLogin(instanceId: string, onDone: () => void) {
  const { t } = useTexts('zalo')
  const { call, loading } = useWsCall('zalo.personal.qr.start')
  const [login, setLogin] = useState<ZaloQrLogin>({ status: 'idle' })
  const latest = useRef(0)
  /** Whether the outcome of an attempt is still unknown. */
  const hasOpenAttempt = useRef(false)
  /** Whether the start replaces an open attempt. The server ends that one and reports it during the start. */
  const replacesAttempt = useRef(false)
  /**
   * The error reported during such a start. If the previous attempt was already lost with its connection, it belongs to
   * the new one.
   */
  const earlyError = useRef<string>(null)
  const isSignedOut = useIsSignedOut(instanceId)
  /**
   * Whether the account was signed out at the start. Only then does "signed in" after a reconnect prove that the code
   * was scanned.
   */
  const wasSignedOut = useRef(false)

  async function start() {
    if (!instanceId) return
    latest.current += 1
    const attempt = latest.current
    replacesAttempt.current = hasOpenAttempt.current
    hasOpenAttempt.current = true
    earlyError.current = null
    setLogin({ status: 'waiting' })
    try {
      await call({ instance_id: instanceId })
      const errorMsg = earlyError.current
      if (errorMsg === null) return
      await new Promise((resolve) => setTimeout(resolve, MAX_WAIT_FOR_CODE))
      if (attempt === latest.current)
        setLogin((current) =>
          current.status === 'waiting' && !current.qrPng ? { status: 'error', errorMsg } : current,
        )
    } catch (failure) {
      if (attempt !== latest.current) return
      hasOpenAttempt.current = failure instanceof LostResponseError
      // The effect below starts again after the reconnect.
      if (hasOpenAttempt.current && !useAuthStore.getState().connected) return
      const errorMsg = (failure instanceof Error && failure.message) || t('qr.startFailed')
      setLogin((current) => (current.status === 'waiting' ? { status: 'error', errorMsg } : current))
    }
  }

  function succeed() {
    hasOpenAttempt.current = false
    setLogin({ status: 'done' })
    onDone()
  }

  const startLogin = useEffectEvent(async () => {
    if (login.status === 'done') return
    if (!hasOpenAttempt.current) {
      void start()
      wasSignedOut.current = await isSignedOut().catch(() => false)
      return
    }
    const isConfirmed = wasSignedOut.current && !(await isSignedOut().catch(() => true))
    // The outcome may have arrived since then.
    if (!hasOpenAttempt.current) return
    if (isConfirmed) succeed()
    else void start()
  })
  const connected = useAuthStore((state) => state.connected)
  // The timeout prevents two starts in development, where effects run twice. After a reconnect the sign-in starts
  // again, because events were missed, unless the code was confirmed in the meantime.
  useEffect(() => {
    if (!connected) return
    const timer = setTimeout(() => startLogin())
    return () => clearTimeout(timer)
  }, [connected])

  useWsEvent('zalo.personal.qr.code', (code) => {
    if (code.instance_id !== instanceId) return
    setLogin((current) => (current.status === 'done' ? current : { status: 'waiting', qrPng: code.png_b64 }))
  })

  useWsEvent('zalo.personal.qr.done', (outcome) => {
    if (outcome.instance_id !== instanceId || login.status === 'done') return
    if (outcome.success) succeed()
    else if (loading && replacesAttempt.current) {
      replacesAttempt.current = false
      earlyError.current = outcome.error ?? t('qr.loginFailed')
    } else {
      hasOpenAttempt.current = false
      setLogin({ status: 'error', errorMsg: outcome.error ?? t('qr.loginFailed') })
    }
  })

  return { ...login, loading, start }
}

const MAX_WAIT_FOR_CODE = 5000

/** Returns a function that checks whether the account has no session, or one that Zalo has ended. */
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
