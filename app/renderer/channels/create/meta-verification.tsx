import { CircleAlert, CircleCheck } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import type { useMetaVerification, VerificationResult } from './use-meta-verification'

interface MetaVerificationProps {
  verification: ReturnType<typeof useMetaVerification>
  onVerify: () => void
}

/** The button that verifies the typed credentials with Meta, and the result. */
export function MetaVerification({ verification, onVerify }: MetaVerificationProps) {
  const { t } = useTexts('channel-create')
  const { result, isRunning, canVerify } = verification
  return (
    <div className="flex flex-col gap-3">
      <Button
        type="button"
        variant="outline"
        className="w-fit"
        disabled={!canVerify}
        loading={isRunning}
        onClick={onVerify}
      >
        {t(isRunning ? 'verification.verifying' : 'verification.verify')}
      </Button>
      {result && <VerificationOutcome {...result} />}
    </div>
  )
}

function VerificationOutcome(result: VerificationResult) {
  const { t } = useTexts('channel-create')
  if (!result.success)
    return (
      <Alert variant="destructive" icon={<CircleAlert />}>
        <AlertTitle>{t('verification.failed')}</AlertTitle>
        <AlertDescription>
          {result.error}
          {result.tenant_name && t('verification.connectedToTenant', { name: result.tenant_name })}
        </AlertDescription>
      </Alert>
    )
  const picture = result.picture_url ?? result.profile_picture_url
  const account = result.username ? `@${result.username}` : result.name
  return (
    <Alert
      tone="success"
      icon={picture ? <img src={picture} alt="" className="size-8 rounded-full object-cover" /> : <CircleCheck />}
    >
      <AlertTitle>
        {t(result.instagram_account_id ? 'verification.instagramSuccessful' : 'verification.successful')}
      </AlertTitle>
      <AlertDescription>
        {result.page_name ?? [account, result.account_type].filter(Boolean).join(' · ')}
      </AlertDescription>
    </Alert>
  )
}
