import { CircleAlert } from 'lucide-react'
import { useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { signOut } from '@/foundation/connection/sign-out'
import { useHttp } from '@/foundation/connection/use-http'
import { describeError } from '@/foundation/errors/describe-error'
import { ROUTES } from '@/foundation/routes'
import { isSignedIn, useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription, AlertTitle } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { AuthLayout } from './auth-layout'
import { SignInScreen } from './sign-in-screen'

/** The target of invitation links. Users who aren't signed in do that first, at the same URL. */
export function AcceptInvitePage() {
  const signedIn = useAuthStore(isSignedIn)
  return signedIn ? <Invitation /> : <SignInScreen />
}

function Invitation() {
  const { t } = useTexts('shell')
  const http = useHttp()
  const navigate = useNavigate()
  const token = useSearchParams()[0].get('token') ?? ''
  const [accepting, setAccepting] = useState(false)
  const [failure, setFailure] = useState(token ? '' : t('invite.noToken'))

  const accept = async () => {
    setAccepting(true)
    setFailure('')
    try {
      const { tenant_slug: slug } = await http.post<{ tenant_slug: string }>('/v1/user-auth/invitations/accept', {
        token,
      })
      useAuthStore.getState().chooseTenant(slug)
      navigate(ROUTES.OVERVIEW, { replace: true })
    } catch (error) {
      setFailure(describeError(error))
      setAccepting(false)
    }
  }

  return (
    <AuthLayout title={t('invite.title')} description={t('invite.description')}>
      {failure && (
        <Alert variant="destructive" icon={<CircleAlert />}>
          <AlertTitle>{t('invite.failed')}</AlertTitle>
          <AlertDescription>{failure}</AlertDescription>
        </Alert>
      )}
      <div className="flex flex-col gap-1.5">
        {token && (
          <Button size="lg" className="w-full" loading={accepting} onClick={accept}>
            {t(accepting ? 'invite.accepting' : 'invite.accept')}
          </Button>
        )}
        <Button variant="ghost" className="w-full text-muted-foreground" onClick={() => signOut()}>
          {t('invite.otherAccount')}
        </Button>
        <Button
          variant="ghost"
          className="w-full text-muted-foreground"
          onClick={() => navigate(ROUTES.OVERVIEW, { replace: true })}
        >
          {t('invite.skip')}
        </Button>
      </div>
    </AuthLayout>
  )
}
