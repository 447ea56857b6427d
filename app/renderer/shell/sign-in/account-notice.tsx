import { useTexts } from '@/foundation/texts/use-texts'
import { AuthLayout } from './auth-layout'
import { CheckAgainButton } from './check-again-button'
import { SignOutButton } from './sign-out-button'

export function AccountNotice({ checkAgain }: { checkAgain: () => Promise<void> }) {
  const { t } = useTexts('shell')
  return (
    <AuthLayout title={t('account.title')} description={t('account.description')}>
      <div className="flex flex-col gap-1.5">
        <CheckAgainButton check={checkAgain} />
        <SignOutButton />
      </div>
    </AuthLayout>
  )
}
