import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { DialogFooter } from '@/foundation/ui/dialog'
import { useZaloPersonalQrLogin } from '../zalo/use-zalo-personal-qr-login'
import { ZaloQrCode } from '../zalo/zalo-qr-code'
import type { AuthStepProps } from './wizard-step'

/** Signs in to the new account by QR code. The user can skip this and do it later. */
export function ZaloQrAuthStep({ instanceId, onComplete, onSkip }: AuthStepProps) {
  const { t } = useTexts('channel-create')
  const login = useZaloPersonalQrLogin(instanceId, onComplete)
  return (
    <>
      <ZaloQrCode login={login} successText={t('zaloPersonal.signedIn')} errorText={login.errorMsg ?? ''} />
      <DialogFooter>
        <Button type="button" variant="outline" disabled={login.loading} onClick={onSkip}>
          {t('skip')}
        </Button>
        {login.status === 'error' && (
          <Button type="button" disabled={login.loading} onClick={login.start}>
            {t('common:retry')}
          </Button>
        )}
      </DialogFooter>
    </>
  )
}
