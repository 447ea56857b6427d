import { signOut } from '@/foundation/connection/sign-out'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'

/** A way out of notices that the user can't resolve. */
export function SignOutButton() {
  const { t } = useTexts('shell')
  return (
    <Button type="button" variant="ghost" className="w-full text-muted-foreground" onClick={() => signOut()}>
      {t('signOut')}
    </Button>
  )
}
