import { isEqual } from '@/foundation/data/is-equal'
import { useLazyQuery } from '@/foundation/data/use-lazy-query'
import { quoteError } from '@/foundation/errors/describe-error'
import type { FieldValues } from '../fields/channel-field-schema'

/** The credentials that Meta needs for verifying an account. */
const REQUIRED_CREDENTIALS = {
  facebook: ['page_id', 'page_access_token', 'app_secret'],
  instagram: ['app_id', 'app_secret', 'access_token'],
} as const

type MetaPlatform = keyof typeof REQUIRED_CREDENTIALS

export function isMetaPlatform(channelType: string): channelType is MetaPlatform {
  return channelType in REQUIRED_CREDENTIALS
}

export interface VerificationResult {
  success: boolean
  error?: string
  /** The workspace that already uses the page. */
  tenant_name?: string
  page_name?: string
  picture_url?: string
  instagram_account_id?: string
  username?: string
  name?: string
  profile_picture_url?: string
  account_type?: string
}

/** The request body of the verification. Its result is only valid while this stays the same. */
export function verificationBodyOf(channelType: string, credentials: FieldValues): FieldValues {
  const keys = isMetaPlatform(channelType) ? REQUIRED_CREDENTIALS[channelType] : []
  const token = channelType === 'facebook' ? ['verify_token'] : []
  return Object.fromEntries([...keys, ...token].map((key) => [key, credentials[key]]))
}

/** Verifies the typed credentials with Meta. */
export function useMetaVerification(channelType: string, credentials: FieldValues) {
  const check = useLazyQuery({
    queryFn: ({ channelType, body }: { channelType: string; body: FieldValues }, { http }) =>
      http
        .post<VerificationResult>(`/v1/channels/instances/validate/${channelType}`, body)
        .catch((failure: unknown): VerificationResult => ({ success: false, error: quoteError(failure) })),
  })
  const request = { channelType, body: verificationBodyOf(channelType, credentials) }
  const isCurrent = isEqual(check.request?.for, request)

  return {
    result: isCurrent ? check.data : undefined,
    isRunning: isCurrent && check.isFetching,
    canVerify: isMetaPlatform(channelType) && REQUIRED_CREDENTIALS[channelType].every((key) => credentials[key]),
    verify: () => check.fetch(request),
  }
}
