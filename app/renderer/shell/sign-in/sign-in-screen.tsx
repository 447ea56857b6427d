import { CircleAlert, Eye, EyeOff, LogOut } from 'lucide-react'
import { type FormEvent, type Ref, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { ApiError } from '@/foundation/connection/api-error'
import { login } from '@/foundation/connection/session-endpoints'
import { describeError } from '@/foundation/errors/describe-error'
import { ROUTES } from '@/foundation/routes'
import { useAuthStore } from '@/foundation/session/auth-store'
import { useTexts } from '@/foundation/texts/use-texts'
import { Alert, AlertDescription } from '@/foundation/ui/alert'
import { Button } from '@/foundation/ui/button'
import { Input } from '@/foundation/ui/input'
import { Label } from '@/foundation/ui/label'
import { AuthLayout } from './auth-layout'

/** Rendered in place of the requested screen. The URL stays, so the screen appears once the user has signed in. */
export function SignInScreen() {
  const { t } = useTexts('shell')
  const isInvited = useLocation().pathname === ROUTES.ACCEPT_INVITE
  const [failure, setFailure] = useState('')
  const [submitting, setSubmitting] = useState(false)
  const password = useRef<HTMLInputElement>(null)
  const { userId, isRevoked } = useAuthStore()
  const ending = userId ? t('signIn.expired') : isRevoked && t('signIn.revoked')

  const submit = async (event: FormEvent<HTMLFormElement>) => {
    event.preventDefault()
    const form = new FormData(event.currentTarget)
    setSubmitting(true)
    setFailure('')
    try {
      useAuthStore.getState().signIn(await login(String(form.get('email')).trim(), String(form.get('password'))))
    } catch (error) {
      const isRefused = error instanceof ApiError && error.code === 'INVALID_CREDENTIALS'
      setFailure(isRefused ? t('signIn.refused') : describeError(error))
      setSubmitting(false)
      password.current?.select()
    }
  }

  return (
    <AuthLayout title={t('signIn.title')} tabTitle={t('signIn.submit')} description={isInvited && t('signIn.invited')}>
      <form onSubmit={submit} className="flex flex-col gap-4">
        {ending && !failure && (
          <Alert icon={<LogOut />}>
            <AlertDescription>{ending}</AlertDescription>
          </Alert>
        )}
        {failure && (
          <Alert variant="destructive" icon={<CircleAlert />}>
            <AlertDescription>{failure}</AlertDescription>
          </Alert>
        )}
        <div className="flex flex-col gap-1.5">
          <Label htmlFor="email">{t('signIn.email')}</Label>
          <Input
            id="email"
            name="email"
            type="email"
            autoComplete="username"
            autoCapitalize="none"
            required
            autoFocus
            className="h-control-lg"
          />
        </div>
        <div className="flex flex-col gap-1.5">
          <Label htmlFor="password">{t('signIn.password')}</Label>
          <PasswordInput ref={password} />
        </div>
        <Button size="lg" className="mt-1 w-full" loading={submitting}>
          {t(submitting ? 'signIn.submitting' : 'signIn.submit')}
        </Button>
      </form>
    </AuthLayout>
  )
}

function PasswordInput({ ref }: { ref: Ref<HTMLInputElement> }) {
  const { t } = useTexts('shell')
  const [visible, setVisible] = useState(false)
  return (
    <div className="relative">
      <Input
        ref={ref}
        id="password"
        name="password"
        type={visible ? 'text' : 'password'}
        autoComplete="current-password"
        required
        className="h-control-lg pr-11"
      />
      <Button
        type="button"
        variant="ghost"
        size="icon"
        className="absolute inset-y-0 right-0.5 my-auto text-muted-foreground hover:bg-transparent hover:text-foreground"
        aria-label={t(visible ? 'signIn.hidePassword' : 'signIn.showPassword')}
        onClick={() => setVisible(!visible)}
      >
        {visible ? <EyeOff /> : <Eye />}
      </Button>
    </div>
  )
}
