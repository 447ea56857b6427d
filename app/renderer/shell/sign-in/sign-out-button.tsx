import { signOut } from '@/foundation/connection/sign-out'
import { useTexts } from '@/foundation/texts/use-texts'
import { Button } from '@/foundation/ui/button'

/** The way back from a notice that the person can't get past. */
export function SignOutButton() {
  const { t } = useTexts('shell')
  return (
    <Button type="button" variant="ghost" className="w-full text-muted-foreground" onClick={() => signOut()}>
      {t('signOut')}
    </Button>
  )
}
