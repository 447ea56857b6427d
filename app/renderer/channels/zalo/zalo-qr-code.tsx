import { CircleAlert, CircleCheck } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Spinner } from '@/foundation/ui/spinner'
import type { ZaloQrLogin } from './use-zalo-personal-qr-login'

interface ZaloQrCodeProps {
  login: ZaloQrLogin
  successText: string
  errorText: string
}

/** Shows the QR code to scan, then the outcome. */
export function ZaloQrCode({ login, successText, errorText }: ZaloQrCodeProps) {
  const { t } = useTexts('zalo')
  return (
    // As high as the code, so that the dialog keeps its size.
    <div className="flex min-h-56 flex-col items-center justify-center gap-2 text-center text-sm" aria-live="polite">
      {login.status === 'waiting' && !login.qrPng && (
        <>
          <Spinner />
          <p className="text-muted-foreground">{t('qr.generating')}</p>
        </>
      )}
      {login.status === 'waiting' && login.qrPng && (
        <>
          {/* White in the dark theme, too, because phones can't scan the code otherwise. */}
          <img
            src={`data:image/png;base64,${login.qrPng}`}
            alt={t('qr.imageAlt')}
            width={192}
            height={192}
            className="rounded-md border border-border bg-white"
          />
          <p className="text-muted-foreground text-xs">{t('qr.scanHint')}</p>
        </>
      )}
      {login.status === 'done' && (
        <>
          <CircleCheck aria-hidden className="size-8 text-success" />
          <p className="text-success">{successText}</p>
        </>
      )}
      {login.status === 'error' && (
        <>
          <CircleAlert aria-hidden className="size-8 text-danger" />
          <p role="alert" className="text-danger">
            {errorText}
          </p>
        </>
      )}
    </div>
  )
}
