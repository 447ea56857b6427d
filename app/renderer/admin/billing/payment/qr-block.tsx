import { QrCode, ShieldCheck, TriangleAlert } from 'lucide-react'
import { useTexts } from '@/foundation/texts/use-texts'
import { Skeleton } from '@/foundation/ui/skeleton'

interface QrBlockProps {
  url: string | undefined
  /** Undefined until the payment settings are loaded. */
  isTest: boolean | undefined
}

/** The QR code for banking apps. Test mode shows none, because users could pay real money by mistake. */
export function QrBlock({ url, isTest }: QrBlockProps) {
  const { t } = useTexts('billing')
  const frame = 'flex aspect-square w-full max-w-56 items-center justify-center rounded-lg border border-border'
  return (
    <div className="flex flex-col items-center gap-2">
      {isTest === undefined ? (
        <Skeleton className={frame} />
      ) : isTest ? (
        <div className={`${frame} flex-col gap-1.5 border-dashed p-4 text-center`}>
          <TriangleAlert className="size-6 text-warning" />
          <p className="font-medium text-sm">{t('paymentModal.qrHiddenTestMode')}</p>
          <p className="text-muted-foreground text-xs">{t('paymentModal.qrHiddenTestDesc')}</p>
        </div>
      ) : url ? (
        // QR readers need a white background, even in the dark theme.
        <img src={url} alt="VietQR Code" className={`${frame} bg-white object-contain p-2`} />
      ) : (
        <div className={`${frame} flex-col gap-2 border-dashed p-4 text-center text-muted-foreground`}>
          <QrCode className="size-6" />
          <p className="text-sm">{t('paymentModal.qrUnavailable')}</p>
        </div>
      )}
      <p className="flex items-center gap-1.5 text-muted-foreground text-xs">
        <ShieldCheck aria-hidden className="size-3.5" />
        {t('paymentModal.vietqrLabel')}
      </p>
    </div>
  )
}
