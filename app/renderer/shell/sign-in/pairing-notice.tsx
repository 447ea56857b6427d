import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { AuthLayout } from './auth-layout'
import { SignOutButton } from './sign-out-button'

/** Shows the pairing code of this device. The gateway client retries by itself until an admin has approved it. */
export function PairingNotice() {
  const { t } = useTexts('shell')
  const pairing = useAuthStore((state) => state.pairing)
  return (
    <AuthLayout title={t('pairing.title')} description={t('pairing.description')}>
      <p className="select-all rounded-lg border border-border bg-muted py-3 text-center font-mono font-semibold text-2xl tracking-[0.2em]">
        {pairing?.code}
      </p>
      <p className="text-center text-muted-foreground text-sm">{t('pairing.hint')}</p>
      <SignOutButton />
    </AuthLayout>
  )
}
