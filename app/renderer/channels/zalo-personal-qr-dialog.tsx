import { Suspense, useEffect, useEffectEvent } from 'react'
import { useKeepDialogOpen } from '@/foundation/leaving/use-keep-dialog-open'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle, SMALL_DIALOG } from '@/foundation/ui/dialog'
import { Skeleton } from '@/foundation/ui/skeleton'
import { useZaloPersonalQrLogin } from './zalo/use-zalo-personal-qr-login'
import { ZaloQrCode } from './zalo/zalo-qr-code'

export interface ZaloPersonalQrDialogProps {
  open: boolean
  /** Called with false when the dialog should close. After a success it closes by itself. */
  onOpenChange: (open: boolean) => void
  instanceId: string
  instanceName: string
  /** The account is signed in; its channel takes some seconds to start. */
  onSuccess: () => void
}

/** Signs in to a personal Zalo account by QR code. Each time the dialog opens, it requests a new code. */
export function ZaloPersonalQrDialog({ open, onOpenChange, ...props }: ZaloPersonalQrDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className={SMALL_DIALOG}>
        <Suspense fallback={<Skeleton className="h-56" />}>
          <QrSignIn key={props.instanceId} {...props} onClose={() => onOpenChange(false)} />
        </Suspense>
      </DialogContent>
    </Dialog>
  )
}

interface QrSignInProps extends Pick<ZaloPersonalQrDialogProps, 'instanceId' | 'instanceName' | 'onSuccess'> {
  onClose: () => void
}

/** How long the success message is shown, in milliseconds. */
const SUCCESS_DURATION = 1500

function QrSignIn({ instanceId, instanceName, onSuccess, onClose }: QrSignInProps) {
  const { t } = useTexts('zalo')
  const login = useZaloPersonalQrLogin(instanceId, onSuccess)
  useKeepDialogOpen(login.loading)

  const close = useEffectEvent(onClose)
  const isDone = login.status === 'done'
  useEffect(() => {
    if (!isDone) return
    const timer = setTimeout(() => close(), SUCCESS_DURATION)
    return () => clearTimeout(timer)
  }, [isDone])

  return (
    <>
      <DialogHeader>
        <DialogTitle>{t('qr.title', { name: instanceName })}</DialogTitle>
      </DialogHeader>
      <ZaloQrCode login={login} successText={t('qr.successful')} errorText={t('qr.failed')} />
      <DialogFooter>
        <Button type="button" variant="outline" onClick={onClose}>
          {t('common:close')}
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
