import { isEqual } from '@/foundation/data/is-equal'
import { useReading } from '@/foundation/data/use-reading'
import { quoteError } from '@/foundation/errors/describe-error'
import type { FieldValues } from '../fields/channel-field-schema'

/** What Meta's two platforms need to be asked about an account. */
const ASKED_WITH = {
  facebook: ['page_id', 'page_access_token', 'app_secret'],
  instagram: ['app_id', 'app_secret', 'access_token'],
} as const

type MetaPlatform = keyof typeof ASKED_WITH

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

/** What the platform is asked. An answer counts only while this stays as it was. */
export function verificationBodyOf(channelType: string, credentials: FieldValues): FieldValues {
  const keys = isMetaPlatform(channelType) ? ASKED_WITH[channelType] : []
  const token = channelType === 'facebook' ? ['verify_token'] : []
  return Object.fromEntries([...keys, ...token].map((key) => [key, credentials[key]]))
}

/** Asks the platform whether the typed credentials hold. */
export function useMetaVerification(channelType: string, credentials: FieldValues) {
  const check = useReading({
    read: ({ channelType, body }: { channelType: string; body: FieldValues }, { http }) =>
      http
        .post<VerificationResult>(`/v1/channels/instances/validate/${channelType}`, body)
        .catch((failure: unknown): VerificationResult => ({ success: false, error: quoteError(failure) })),
  })
  const question = { channelType, body: verificationBodyOf(channelType, credentials) }
  const isCurrent = isEqual(check.asked?.for, question)

  return {
    result: isCurrent ? check.data : undefined,
    isRunning: isCurrent && check.isRunning,
    canVerify: isMetaPlatform(channelType) && ASKED_WITH[channelType].every((key) => credentials[key]),
    verify: () => check.start(question),
  }
}
