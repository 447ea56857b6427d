import { useState } from 'react'
import { useHttp } from '@/foundation/connection/use-ws'
import { getErrorMessage } from '@/foundation/errors/get-error-message'
import type { FieldValues } from '../fields/channel-field-schema'

/** What Meta's two platforms need to be asked about an account. */
const ASKED_WITH = {
  facebook: ['page_id', 'page_access_token', 'app_secret'],
  instagram: ['app_id', 'app_secret', 'access_token'],
} as const

export type MetaPlatform = keyof typeof ASKED_WITH

export function isMetaPlatform(channelType: string): channelType is MetaPlatform {
  return channelType in ASKED_WITH
}

export interface VerificationResult {
  success: boolean
  error?: string
  /** The workspace that has the page already. */
  tenant_name?: string
  page_name?: string
  picture_url?: string
  instagram_account_id?: string
  username?: string
  name?: string
  profile_picture_url?: string
  account_type?: string
}

/** Asks the platform whether the typed credentials hold. An answer counts only while they stay as they were. */
export function useMetaVerification(channelType: string, credentials: FieldValues) {
  const http = useHttp()
  const [latest, setLatest] = useState<{ about: string; result?: VerificationResult }>()
  const keys = isMetaPlatform(channelType) ? ASKED_WITH[channelType] : []
  const body = Object.fromEntries(
    [...keys, ...(channelType === 'facebook' ? ['verify_token'] : [])].map((key) => [key, credentials[key]]),
  )
  const about = JSON.stringify([channelType, body])
  const current = latest?.about === about ? latest : undefined

  return {
    result: current?.result,
    isRunning: current !== undefined && !current.result,
    canVerify: keys.length > 0 && keys.every((key) => credentials[key]),
    /** Gives the answer unless something else was asked meanwhile. */
    async verify(): Promise<VerificationResult> {
      setLatest({ about })
      const result = await http
        .post<VerificationResult>(`/v1/channels/instances/validate/${channelType}`, body)
        .catch((failure: unknown) => ({ success: false, error: getErrorMessage(failure) }))
      setLatest((now) => (now?.about === about ? { about, result } : now))
      return result
    },
  }
}
